/*
 * Binds a key on a control to a method found by name, and watches members of a component through
 * observable properties. Lamp serves both: its counters show how often the method and the setter
 * were called. The macros below it make the field, the method and the property known by name.
 */
#include "guikit/qvControlKeyBinding.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

#include "engine/input/KeyCode.h"
#include "guikit/qvControl.h"

namespace {
class Lamp : public Component {
public:
    float brightness = 0.5f;
    int switched = 0, written = 0;
    void Switch() { ++switched; }
    int Level() const { return m_level; }
    void SetLevel(int value) {
        m_level = value;
        ++written;
    }

private:
    int m_level = 3;
};
CLASS(Lamp, Component, brightness);
METHODS(Lamp, Switch);
PROPERTIES(Lamp, Level);
}  // namespace

TEST(qvControlKeyBindingTest, CallsAMethodForAKey) {
    auto* control = GameObject::Create()->AddComponent<qvControl>();
    auto* lamp = GameObject::Create()->AddComponent<Lamp>();
    auto* binding = GameObject::Create()->AddComponent<qvControlKeyBinding>();
    binding->control = control;
    binding->keyCode = KeyCode::L;
    binding->shiftPressed = true;
    binding->target = {lamp, "Switch"};
    // The binding connects itself once it runs. The further Bind() must not connect it twice, or
    // one press would switch the lamp twice.
    RunFrames();
    EXPECT_TRUE(binding->IsBound());
    binding->Bind();
    auto press = [&](KeyCode key, bool isShiftHeld) {
        control->OnKeyDown(New<qvKeyEventArgs>(control, key, false, isShiftHeld, false));
    };
    // Key and shift both have to match, so neither of these two presses counts.
    press(KeyCode::L, false);
    press(KeyCode::M, true);
    EXPECT_EQ(lamp->switched, 0);
    press(KeyCode::L, true);
    EXPECT_EQ(lamp->switched, 1);
    // Setting the control releases the binding, even if it is the same control.
    binding->SetControl(control);
    press(KeyCode::L, true);
    EXPECT_EQ(lamp->switched, 1);
}

TEST(qvObservablePropertyTest, SeesChangesAndConvertsValues) {
    auto* lamp = GameObject::Create()->AddComponent<Lamp>();
    Ref<qvObservableProperty> level = qvComponentMemberInfo{lamp, "Level"}.GetProperty();
    // Making the property has already called the setter once.
    EXPECT_EQ(lamp->written, 1);
    EXPECT_FALSE(level->HasChanged());
    lamp->SetLevel(4);
    EXPECT_TRUE(level->HasChanged());
    lamp->SetLevel(3);
    // HasChanged() compares with the value at the last question, not the first one: from 4 back to
    // 3 is a change again.
    EXPECT_TRUE(level->HasChanged());
    level->SetValue(7);
    EXPECT_EQ(lamp->Level(), 7);
    // A value written through the property itself isn't a change to it.
    EXPECT_FALSE(level->HasChanged());

    Ref<qvObservableProperty> brightness = New<qvObservableProperty>(lamp, "brightness");
    brightness->SetValue("0.25");
    EXPECT_EQ(lamp->brightness, 0.25f);
    EXPECT_THROW(brightness->SetValue("dark"), std::invalid_argument);

    EXPECT_FALSE((qvComponentMemberInfo{lamp, "Colour"}.IsValid()));
    EXPECT_THROW((qvComponentMemberInfo{lamp, "Colour"}.GetProperty()), std::invalid_argument);
    // The name exists but belongs to a method, which can't be observed as a value.
    EXPECT_THROW((qvComponentMemberInfo{lamp, "Switch"}.GetProperty()), std::invalid_argument);
}
