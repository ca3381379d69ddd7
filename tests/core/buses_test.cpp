// Named events and messages.
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "core/messenger.hpp"
#include "device.hpp"

using namespace game;

namespace {

struct Hearer : rt::Component {
    std::string heard;
    void Ring() { heard += "!"; }
    void Number(int n) { heard += std::to_string(n); }
    void Leave() {
        heard += "x";
        Messenger<>::RemoveListener<&Hearer::Leave>("bus", *this);
    }
    void Fail() { throw std::runtime_error("deaf"); }
    DESCRIBE(Hearer, (rt::Component))
};

struct Buses : testing::Test {
    Device device;
    rt::World world;
    Hearer& ear = rt::Create("Hearer").Add<Hearer>();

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
    Hearer& other = rt::Create("Other").Add<Hearer>();
    Messenger<>::AddListener<&Hearer::Fail>("bus", ear);
    Messenger<>::AddListener<&Hearer::Leave>("bus", ear);
    Messenger<>::AddListener<&Hearer::Ring>("bus", ear);
    Messenger<>::AddListener<&Hearer::Ring>("bus", ear);
    Messenger<>::AddListener<&Hearer::Ring>("bus", other);
    Messenger<>::Broadcast("bus");
    Messenger<>::RemoveListener<&Hearer::Ring>("bus", ear);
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
    Messenger<int>::AddListener<&Hearer::Number>("number", ear);
    Messenger<int>::Broadcast("number", 42);
    EXPECT_EQ(ear.heard, "42");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::AddListener<&Hearer::Ring>("number", ear); }),
        "Attempting to add listener with inconsistent signature for event type number. Current listeners "
        "have type void (int) and listener being added has type void ()");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::RemoveListener<&Hearer::Ring>("nobody", ear); }),
        "Attempting to remove listener for type nobody but Messenger doesn't know about this event type.");
    EXPECT_EQ(Refusal<BroadcastException>([] { Messenger<>::Broadcast("nobody"); }),
              "Broadcasting message nobody but no listener found.");
    EXPECT_THROW(Messenger<>::Broadcast("number", DONT_REQUIRE_LISTENER), BroadcastException);
    Messenger<int>::RemoveListener<&Hearer::Number>("number", ear);
    Messenger<>::AddListener<&Hearer::Ring>("number", ear); // the name is free again
}

TEST_F(Buses, EventsNeedNoListener) {
    EventManager::StartListening<&Hearer::Ring>("bell", ear);
    EXPECT_TRUE(
        device.Logged("There needs to be one active EventManger script on a GameObject in your scene."));
    rt::Object& hub = rt::Create("GameManager");
    hub.Add<GameManager>();
    hub.Add<EventManager>();
    rt::Object& copy = rt::Create("Copy");
    EventManager::TriggerEvent("bell");
    EventManager::StartListening<&Hearer::Ring>("bell", ear);
    EventManager::StartListening<&Hearer::Ring>("bell", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!");
    EventManager::StopListening<&Hearer::Ring>("bell", ear);
    EventManager::StopListening<&Hearer::Ring>("nothing", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!!");

    copy.Add<EventManager>();
    rt::Ref<rt::Object> gone = copy;
    world.Frame(0.01f);
    EXPECT_FALSE(gone);
    EXPECT_EQ(EventManager::instance(), hub.Get<EventManager>());
    rt::DestroyNow(&hub);
    EventManager::StopListening<&Hearer::Ring>("bell", ear);
}
