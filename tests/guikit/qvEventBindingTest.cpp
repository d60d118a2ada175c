/*
 * Checks that a binding calls a named method on its target when a named event of its source is
 * raised, and that it reports a wrong set-up. Bind makes a ready binding; the tests then raise the
 * control's event by hand and read the counts that Bell keeps.
 */
#include "guikit/qvEventBinding.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "guikit/qvControl.h"

namespace {
class Bell : public Component {
public:
    int rings = 0;
    int tabIndex = 0;
    void Ring() { ++rings; }
    void Note(qvControl*, int value) { tabIndex = value; }
    Routine RingLater() {
        co_await NextFrame();
        ++rings;
    }
};
CLASS(Bell, Component);
METHODS(Bell, Ring, Note, RingLater);

qvEventBinding* Bind(qvControl* source, const char* event, Bell* target, const char* method) {
    GameObject* object = GameObject::Create();
    // The object sleeps until both ends are set, because the binding takes hold when it becomes
    // active.
    object->SetActive(false);
    auto* binding = object->AddComponent<qvEventBinding>();
    binding->DataSource = {source, event};
    binding->DataTarget = {target, method};
    object->SetActive(true);
    return binding;
}
}  // namespace

TEST(qvEventBindingTest, EventsCallMethodsWhileBound) {
    auto* control = GameObject::Create()->AddComponent<qvControl>();
    auto* bell = GameObject::Create()->AddComponent<Bell>();
    qvEventBinding* plain = Bind(control, "TabIndexChanged", bell, "Ring");
    Bind(control, "TabIndexChanged", bell, "Note");
    plain->Bind();  // once more changes nothing
    control->TabIndexChanged(control, 7);
    EXPECT_EQ(bell->rings, 1);
    EXPECT_EQ(bell->tabIndex, 7);

    // Without AutoUnbind a disabled binding goes on calling its method until Unbind.
    plain->AutoUnbind = false;
    plain->SetEnabled(false);
    control->TabIndexChanged(control, 8);
    EXPECT_EQ(bell->rings, 2);
    plain->Unbind();
    EXPECT_FALSE(plain->IsBound());
    control->TabIndexChanged(control, 9);
    EXPECT_EQ(bell->rings, 2);

    Bind(control, "TabIndexChanged", bell, "RingLater");
    control->TabIndexChanged(control, 10);
    // The bound Routine has run only as far as NextFrame, so the count rises some frames after the
    // event.
    EXPECT_EQ(bell->rings, 2);
    RunFrames(2);
    EXPECT_EQ(bell->rings, 3);
}

TEST(qvEventBindingTest, TellsWhatIsMissing) {
    auto* control = GameObject::Create()->AddComponent<qvControl>();
    qvEventBinding* binding = Bind(control, "Click", nullptr, "");
    EXPECT_EQ(binding->ToString(), "Bind qvControl.Click -> [null].[null]");
    ExpectError("Invalid event binding configuration");
    binding->Bind();
    // The object is already active, so the new target is looked up only by calling Bind again.
    binding->DataTarget = {control, "size"};
    ExpectError("Event handler not found: qvControl.size");
    binding->Bind();
    EXPECT_FALSE(binding->IsBound());
}
