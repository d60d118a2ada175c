/*
 * Clicks checkboxes with and without a group and compares the list of changes they report. The
 * list is global, so the test clears it first.
 */
#include "guikit/qvCheckbox.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
std::vector<std::string> s_changes;
void NoteChange(qvControl* control, bool value) { s_changes.push_back(control->Name() + (value ? "+" : "-")); }

qvCheckbox* Make(const char* name, qvControl* parent, qvControl* group) {
    auto* box = GameObject::Create(name, parent ? parent->transform() : nullptr)->AddComponent<qvCheckbox>();
    box->group = group;
    box->CheckChanged.Add<&NoteChange>();
    return box;
}

void Click(qvCheckbox* box) {
    box->OnClick(New<qvMouseEventArgs>(box, qvMouseButtons::Left, 1, Ray(), Vector2(), 0.0f));
}
}  // namespace

TEST(qvCheckboxTest, OneOfAGroupIsChecked) {
    s_changes.clear();
    auto* group = GameObject::Create()->AddComponent<qvControl>();
    qvCheckbox* easy = Make("easy", group, group);
    qvCheckbox* hard = Make("hard", group, group);
    qvCheckbox* elsewhere = Make("elsewhere", nullptr, group);
    // This box names the group but isn't a child of it, so checking easy later doesn't uncheck it:
    // there is no "elsewhere-".
    elsewhere->SetIsChecked(true);
    Click(easy);
    // The box checked before is unchecked first, hence "easy-" before "hard+". The second click
    // changes nothing, as a group keeps its checked box.
    Click(hard);
    Click(hard);
    EXPECT_THAT(s_changes, ElementsAre("elsewhere+", "easy+", "easy-", "hard+"));

    qvCheckbox* alone = Make("alone", group, nullptr);
    Click(alone);
    Click(alone);
    alone->isInteractive = false;
    Click(alone);
    EXPECT_THAT(s_changes, ElementsAre("elsewhere+", "easy+", "easy-", "hard+", "alone+", "alone-"));
    EXPECT_EQ(alone->Text(), "[LABEL NOT SET]");
}
