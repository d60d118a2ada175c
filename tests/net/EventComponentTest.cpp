#include "net/EventComponent.h"

#include <gtest/gtest.h>

#include "net/Events.h"

namespace {
// Notes what it hears, and answers the first event with another one.
class BusListener : public Component {
public:
    Ref<EventComponent> bus;
    std::vector<std::string> heard;

    void HearFirst(Object*, EventBase* event) {
        heard.push_back("first: " + static_cast<JoinRoomFailureEvent*>(event)->Reason);
        bus->Subscribe<&BusListener::HearSecond>(JoinRoomSuccessEvent::EvtId, this);
        bus->Fire(this, New<JoinRoomSuccessEvent>());
    }
    void HearSecond(Object*, EventBase*) { heard.push_back("second"); }
};
CLASS(BusListener, Component);
}  // namespace

TEST(EventComponentTest, DeliversWhatWasQueuedInTheNextUpdate) {
    auto* bus = GameObject::Create()->AddComponent<EventComponent>();
    auto* listener = bus->gameObject()->AddComponent<BusListener>();
    listener->bus = bus;
    bus->Subscribe<&BusListener::HearFirst>(JoinRoomFailureEvent::EvtId, listener);

    bus->Fire(nullptr, New<JoinRoomFailureEvent>("full"));
    bus->Fire(nullptr, New<JoinRoomSuccessEvent>());  // nobody listens when the update begins
    EXPECT_TRUE(listener->heard.empty());
    bus->OnUpdate(0, 0);
    EXPECT_EQ(listener->heard, (std::vector<std::string>{"first: full"}));
    bus->OnUpdate(0, 0);
    EXPECT_EQ(listener->heard, (std::vector<std::string>{"first: full", "second"}));

    bus->Unsubscribe<&BusListener::HearFirst>(JoinRoomFailureEvent::EvtId, listener);
    bus->FireNow(nullptr, New<JoinRoomFailureEvent>("gone"));
    EXPECT_EQ(listener->heard.size(), 2u);
}
