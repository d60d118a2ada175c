/*
 * Reaches methods, fields, properties and events of components by their names, as registered with
 * CLASS, METHODS, PROPERTIES and EVENTS. Messages are sent to an object or called on one
 * component, with arguments converted to the parameter types, at once or after some game time. The
 * test components write what ran into a string, so that the order and number of calls can be
 * compared.
 */
#include "engine/scene/Members.h"

#include <gmock/gmock.h>

#include "../TestMain.h"
#include "engine/scene/Messages.h"

ENUM(MembersTestMood, CALM = 0, CROSS = 3);

namespace {
using Mood = MembersTestMood;

// Has one member for each way of access: plain fields, a property with a setter and one without, a
// reference, an event, and methods with and without parameters.
struct Clicker : Component {
    std::string calls;
    int count = 0;
    Mood mood = Mood::CALM;
    Event<void(Clicker*, int)> Clicked;

    float Opacity() const { return m_opacity; }
    void SetOpacity(float opacity) { m_opacity = opacity, calls += "set "; }
    bool IsReady() const { return true; }
    GameObject* Partner() const { return m_partner; }
    void SetPartner(GameObject* partner) { m_partner = partner; }

    virtual void OnClick(Component* sender, float strength) {
        calls += Format("{0} by {1} ", strength, sender->Name());
    }
    void OnAnything() { calls += "anything "; }
    // Writes the first part at once and the second a frame later. The word is taken by value
    // because the routine goes on after the caller's argument is gone.
    Routine OnWork(std::string word) {
        calls += word + "... ";
        co_await NextFrame();
        calls += word + "! ";
    }

private:
    float m_opacity = 1;
    Ref<GameObject> m_partner;
};
CLASS(Clicker, Component, count, mood);
METHODS(Clicker, OnClick, OnAnything, OnWork);
PROPERTIES(Clicker, Opacity, IsReady, Partner);
EVENTS(Clicker, Clicked);

struct QuietClicker : Clicker {
    // Needs no entry in METHODS: the one registered for Clicker is called virtually and ends up
    // here.
    void OnClick(Component*, float) override { calls += "quiet "; }
    // Hides the routine of the base instead of overriding it, since the parameters differ, and so
    // has to be registered for this class.
    void OnWork() { calls += "no word "; }
};
CLASS(QuietClicker, Clicker);
METHODS(QuietClicker, OnWork);

struct Listener : EventListener {
    std::string heard;
    void HearEvent(std::span<const AnyValue> arguments) override {
        for (const AnyValue& argument : arguments) heard += argument.IsObject() ? "object " : argument.ToText() + " ";
    }
};
CLASS(Listener, EventListener);

// Empties the record while reading it, so each check sees just the calls since the last one.
std::string TakeCalls(const Ref<Clicker>& clicker) { return std::exchange(clicker->calls, {}); }
}  // namespace

TEST(MembersTest, MessagesFindTheMethodThatTakesTheirArguments) {
    GameObject* object = GameObject::Create("Button");
    auto* clicker = object->AddComponent<Clicker>();
    auto* quiet = object->AddComponent<QuietClicker>();

    EXPECT_TRUE(Messages::Send(object, "OnClick", {clicker, 2}));
    EXPECT_EQ(TakeCalls(clicker) + TakeCalls(quiet), "2 by Button quiet ");
    // The method takes no parameters, and the two surplus arguments don't prevent the call.
    EXPECT_TRUE(Messages::Send(object, "OnAnything", {object, 2}));
    EXPECT_EQ(TakeCalls(clicker), "anything ");
    TakeCalls(quiet);
    EXPECT_FALSE(Messages::Send(object, "OnSomething", {object}));

    // A derived class may take other arguments by the same name.
    quiet->SetEnabled(false);
    // Send passes over the disabled component, whereas Call below reaches it directly; that is why
    // "no word" appears once.
    EXPECT_TRUE(Messages::Send(object, "OnWork", {"dig"}));
    // Call asks just the given component, and a transform has no such method, although its
    // neighbours do.
    EXPECT_FALSE(Messages::Call(object->transform(), "OnWork"));
    EXPECT_TRUE(Messages::Call(quiet, "OnWork"));
    RunFrames(2);
    EXPECT_EQ(TakeCalls(clicker) + TakeCalls(quiet), "dig... dig! no word ");

    EXPECT_THROW(Messages::Call(clicker, "OnClick", {"text", 2}), std::invalid_argument);
}

TEST(MembersTest, FieldsAndPropertiesConvertWhatTheyAreGiven) {
    auto* clicker = GameObject::Create()->AddComponent<Clicker>();
    // The cases run in order on one clicker, so a refused value must leave what an earlier case
    // set: "deep" leaves 0.25, and 3e10, too large for an int, leaves 17. A fraction is cut off,
    // 2.5 to 2. IsReady has no setter: Set still returns true, but the value stays.
    struct {
        const char* member;
        AnyValue value;
        bool isTaken;
        std::string after;
    } cases[] = {{"Opacity", "0.25", true, "0.25"}, {"Opacity", "deep", false, "0.25"}, {"Opacity", true, true, "1"},
                 {"IsReady", false, true, "true"},  {"count", 2.5f, true, "2"},         {"count", "17", true, "17"},
                 {"count", 3e10, false, "17"},      {"mood", "CROSS", true, "CROSS"},   {"mood", 0, true, "CALM"},
                 {"count", Mood::CROSS, true, "3"}, {"mood", "GLAD", false, "CALM"},    {"count", clicker, false, "3"}};
    for (const auto& test : cases) {
        SCOPED_TRACE(Format("{0} = {1}", test.member, test.value.ToText()));
        DataMember member = DataMember::Find(clicker->GetClass(), test.member);
        ASSERT_TRUE(member);
        EXPECT_EQ(member.Set(clicker, test.value), test.isTaken);
        EXPECT_EQ(member.Get(clicker).ToText(), test.after);
    }
    DataMember partner = DataMember::Find(clicker->GetClass(), "Partner");
    EXPECT_TRUE(partner.Set(clicker, clicker->gameObject()));
    EXPECT_EQ(clicker->Partner(), clicker->gameObject());
    // Partner holds a GameObject, and a component isn't taken in its place.
    EXPECT_FALSE(partner.Set(clicker, clicker));
    EXPECT_TRUE(partner.Get(clicker) == AnyValue(clicker->gameObject()));
    EXPECT_TRUE(partner.Set(clicker, nullptr));
    EXPECT_EQ(clicker->Partner(), nullptr);
    EXPECT_FALSE(DataMember::Find(clicker->GetClass(), "OnClick"));
}

TEST(MembersTest, EventsAreHeardByName) {
    // The event is registered for the base class, so finding it here shows that the search
    // includes inherited members.
    auto* clicker = GameObject::Create()->AddComponent<QuietClicker>();
    auto* listener = GameObject::Create()->AddComponent<Listener>();
    const EventMember* event = Members::FindEvent(clicker->GetClass(), "Clicked");
    ASSERT_NE(event, nullptr);
    event->Add(clicker, listener);
    clicker->Clicked(clicker, 5);
    event->Remove(clicker, listener);
    clicker->Clicked(clicker, 6);
    EXPECT_EQ(listener->heard, "object 5 ");
    EXPECT_THAT(Members::EventsOf(clicker->GetClass()), testing::ElementsAre(event));
}

TEST(MembersTest, LaterCallsWaitForGameTime) {
    // Held by a Ref because its calls are still read after DestroyNow.
    Ref<Clicker> clicker = GameObject::Create()->AddComponent<Clicker>();
    Messages::CallLater(clicker, "OnAnything", 0.05f);
    Messages::CallLater(clicker, "OnAnything", 0.05f);
    // Neither the inactive object nor the stopped time may lose the calls: ten frames at scale 0
    // don't count, two at normal speed are too few for 0.05 s, and two more are enough.
    clicker->gameObject()->SetActive(false);
    Time::SetTimeScale(0);
    RunFrames(10);
    Time::SetTimeScale(1);
    RunFrames(2);
    EXPECT_EQ(TakeCalls(clicker), "");
    RunFrames(2);
    EXPECT_EQ(TakeCalls(clicker), "anything anything ");

    // Even a delay of 0 waits for a frame, which leaves time to cancel one call and to destroy the
    // receiver of the other.
    Messages::CallLater(clicker, "OnAnything", 0);
    Messages::CallLater(clicker, "OnWork", 0);
    EXPECT_TRUE(Messages::IsCallWaiting(clicker, "OnWork"));
    Messages::CancelCalls(clicker, "OnWork");
    EXPECT_FALSE(Messages::IsCallWaiting(clicker, "OnWork"));
    GameObject::DestroyNow(clicker);
    RunFrames();
    EXPECT_EQ(TakeCalls(clicker), "");
}
