// Named events and messages.
#include "core/device.hpp"
#include "core/event_manager.hpp"
#include "core/make_hub.hpp"
#include "core/messenger.hpp"
#include "device.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

using namespace game;

namespace {

// Writes down every call as a mark in one string, so a single comparison shows which calls came
// and in what order.
struct BusListener : rt::Component {
    std::string heard;
    void Ring() { heard += "!"; }
    void Number(int n) { heard += std::to_string(n); }
    // Unsubscribes in the middle of the broadcast that called it, which must not make the
    // listeners after it miss their turn.
    void Leave() {
        heard += "x";
        Messenger<>::RemoveListener<&BusListener::Leave>("bus", *this);
    }
    void Fail() { throw std::runtime_error("deaf"); }
    DESCRIBE(BusListener, (rt::Component))
};

struct Buses : testing::Test {
    // Members are built in this order: the listener is created in the world, so the world has to
    // stand before it.
    Device device;
    rt::World world;
    BusListener& ear = rt::Create("BusListener").Add<BusListener>();

    // Gives the text of the expected exception, or a fixed sentence if none came. An exception of
    // another type passes through and fails the test.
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
    BusListener& other = rt::Create("Other").Add<BusListener>();
    // Fail stands first on purpose: its exception must not keep the broadcast from the others. The
    // first round then gives "x!!" for this ear and "!" for the other one.
    Messenger<>::AddListener<&BusListener::Fail>("bus", ear);
    Messenger<>::AddListener<&BusListener::Leave>("bus", ear);
    Messenger<>::AddListener<&BusListener::Ring>("bus", ear);
    Messenger<>::AddListener<&BusListener::Ring>("bus", ear);
    Messenger<>::AddListener<&BusListener::Ring>("bus", other);
    Messenger<>::Broadcast("bus");
    // The ear subscribed twice and this takes one of them away, so the second round adds a single
    // "!".
    Messenger<>::RemoveListener<&BusListener::Ring>("bus", ear);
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
    // The first listener fixes the signature for the name. Others must match it until the last one
    // has left.
    Messenger<int>::AddListener<&BusListener::Number>("number", ear);
    Messenger<int>::Broadcast("number", 42);
    EXPECT_EQ(ear.heard, "42");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::AddListener<&BusListener::Ring>("number", ear); }),
        "Attempting to add listener with inconsistent signature for event type number. Current listeners "
        "have type void (int) and listener being added has type void ()");
    EXPECT_EQ(
        Refusal<ListenerException>([&] { Messenger<>::RemoveListener<&BusListener::Ring>("nobody", ear); }),
        "Attempting to remove listener for type nobody but Messenger doesn't know about this event type.");
    EXPECT_EQ(Refusal<BroadcastException>([] { Messenger<>::Broadcast("nobody"); }),
              "Broadcasting message nobody but no listener found.");
    // The flag excuses a missing listener, not a wrong signature.
    EXPECT_THROW(Messenger<>::Broadcast("number", DONT_REQUIRE_LISTENER), BroadcastException);
    Messenger<int>::RemoveListener<&BusListener::Number>("number", ear);
    Messenger<>::AddListener<&BusListener::Ring>("number", ear); // the name is free again
}

TEST_F(Buses, EventsNeedNoListener) {
    // With no manager in the scene the subscription is lost and just a line is logged. The two
    // marks later come from the two subscriptions made after the hub exists.
    EventManager::StartListening<&BusListener::Ring>("bell", ear);
    EXPECT_TRUE(
        device.Logged("There needs to be one active EventManger script on a GameObject in your scene."));
    rt::Object& hub = MakeHub();
    rt::Object& copy = rt::Create("Copy");
    // Nobody listens yet, and unlike the messenger this throws nothing.
    EventManager::TriggerEvent("bell");
    EventManager::StartListening<&BusListener::Ring>("bell", ear);
    EventManager::StartListening<&BusListener::Ring>("bell", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!");
    EventManager::StopListening<&BusListener::Ring>("bell", ear);
    // Leaving an event nobody has heard of is accepted quietly.
    EventManager::StopListening<&BusListener::Ring>("nothing", ear);
    EventManager::TriggerEvent("bell");
    EXPECT_EQ(ear.heard, "!!!");

    // A second manager goes together with its whole object within a frame, and the first stays the
    // one in use.
    copy.Add<EventManager>();
    rt::Ref<rt::Object> gone = copy;
    world.Frame(0.01f);
    EXPECT_FALSE(gone);
    EXPECT_EQ(EventManager::instance(), hub.Get<EventManager>());
    rt::DestroyNow(&hub);
    // Components may unsubscribe after the hub is gone, for example while a scene is torn down, so
    // this must not fail.
    EventManager::StopListening<&BusListener::Ring>("bell", ear);
}
