// Named events and messages.
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "core/messenger.hpp"
#include "device.hpp"

using namespace game;

namespace {

struct Ear : rt::Component {
    std::string heard;
    void Ring() { heard += "!"; }
    void Number(int n) { heard += std::to_string(n); }
    void Leave() {
        heard += "x";
        Messenger<>::RemoveListener<&Ear::Leave>("bus", *this);
    }
    void Fail() { throw std::runtime_error("deaf"); }
    DESCRIBE(Ear, (rt::Component))
};

struct Buses : testing::Test {
    Device device;
    rt::World world;
    Ear& ear = rt::Create("Ear").Add<Ear>();

    template<class Exception> static std::string Refusal(auto call) {
        try {
            call();
        } catch (const Exception& e) {
            return e.what();
        }
        return "nothing was thrown";
    }
};

} // namespace

TEST_F(Buses, MessagesReachAllListenersInOrder) {
    Ear& other = rt::Create("Other").Add<Ear>();
    Messenger<>::AddListener<&Ear::Fail>("bus", ear);
    Messenger<>::AddListener<&Ear::Leave>("bus", ear);
    Messenger<>::AddListener<&Ear::Ring>("bus", ear);
    Messenger<>::AddListener<&Ear::Ring>("bus", ear);
    Messenger<>::AddListener<&Ear::Ring>("bus", other);
    Messenger<>::Broadcast("bus");
    Messenger<>::RemoveListener<&Ear::Ring>("bus", ear);
    Messenger<>::Broadcast("bus");
    EXPECT_EQ(ear.heard, "x!!!");
    EXPECT_EQ(other.heard, "!!");
    rt::DestroyNow(ear.object);
    rt::DestroyNow(other.object); // forgot to unsubscribe: counts no more
    EXPECT_THROW(Messenger<>::Broadcast("bus"), MessengerInternal::BroadcastException);
    Messenger<>::Broadcast("bus", DONT_REQUIRE_LISTENER);
}

TEST_F(Buses, MixedUpMessagesAreRefused) {
    using namespace MessengerInternal;
    Messenger<int>::AddListener<&Ear::Number>("number", ear);
    Messenger<int>::Broadcast("number", 42);
    EXPECT_EQ(ear.heard, "42");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::AddListener<&Ear::Ring>("number", ear); }),
        "Attempting to add listener with inconsistent signature for event type number. Current listeners "
        "have type void (int) and listener being added has type void ()");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::RemoveListener<&Ear::Ring>("nobody", ear); }),
        "Attempting to remove listener for type nobody but Messenger doesn't know about this event type.");
    EXPECT_EQ(Refusal<BroadcastException>([] { Messenger<>::Broadcast("nobody"); }),
              "Broadcasting message nobody but no listener found.");
    EXPECT_THROW(Messenger<>::Broadcast("number", DONT_REQUIRE_LISTENER), BroadcastException);
    Messenger<int>::RemoveListener<&Ear::Number>("number", ear);
    Messenger<>::AddListener<&Ear::Ring>("number", ear); // the name is free again
}

TEST_F(Buses, EventsNeedNoListener) {
    EventManager::StartListening<&Ear::Ring>("bell", ear);
    EXPECT_TRUE(
        device.Logged("There needs to be one active EventManger script on a GameObject in your scene."));
    rt::Object& hub = rt::Create("GameManager");
    hub.Add<GameManager>();
    hub.Add<EventManager>();
    rt::Object& copy = rt::Create("Copy");
    EventManager::TriggerEvent("bell");
    EventManager::StartListening<&Ear::Ring>("bell", ear);
    EventManager::StartListening<&Ear::Ring>("bell", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!");
    EventManager::StopListening<&Ear::Ring>("bell", ear);
    EventManager::StopListening<&Ear::Ring>("nothing", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!!");

    copy.Add<EventManager>();
    rt::Ref<rt::Object> gone = copy;
    world.Frame(0.01f);
    EXPECT_FALSE(gone);
    EXPECT_EQ(EventManager::instance(), hub.Get<EventManager>());
    rt::DestroyNow(&hub);
    EventManager::StopListening<&Ear::Ring>("bell", ear);
}
