// What the gallery scene adds to the widgets that it shows.
#include "engine/Core.h"
#include "engine/anim/Tween.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollList.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Slider.h"

// A player in the long list.
class GalleryRow : public ScrollCell {
public:
    Ref<Label> number;
    Ref<Label> player;
    Ref<Image> icon;

    // Sets everything that differs between rows, the white included, because a cell that showed
    // another place before would otherwise keep its yellow. Place 7 shows number 8, the second
    // name and a white icon; place 5 shows 6, the last name and a yellow one.
    void Show(int place) {
        static constexpr const char* names[] = {"Orla the Quick", "小铁匠",    "Brannoc of the Seventh Stair",
                                                "夜行者",         "Мирослава", "Guest 81ac3f"};
        number->SetText(std::to_string(place + 1));
        player->SetText(names[place % std::size(names)]);
        icon->SetColor(place % 5 == 0 ? Color::Yellow() : Color::White());
    }
};
CLASS(GalleryRow, ScrollCell, number, player, icon);

class GalleryList : public Component, public IScrollListDelegate {
public:
    int count = 10000;
    Ref<GalleryRow> row;

    void WhenStarted() override {
        auto* list = GetComponent<ScrollList>();
        // Comes before ReloadData, since the list asks its delegate for the number, size and
        // content of its cells.
        list->SetDelegate(this);
        list->ReloadData();
    }
    int GetNumberOfCells(ScrollList*) override { return count; }
    // All rows are as high as their template, whatever they show.
    float GetCellViewSize(ScrollList*, int) override { return row->GetComponent<LayoutRect>()->Height(); }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int) override {
        GalleryRow* cell = list->TakeCell(row.Get());
        cell->Show(dataIndex);
        return cell;
    }
};
CLASS(GalleryList, Component, count, row);

// Where players with a pad begin.
class GalleryFocus : public Component {
public:
    Ref<Control> first;

    // Checked in each frame, so it also helps when a pad is plugged in later or the selection gets
    // lost. Without a pad nothing is selected.
    void EachFrame() override {
        if (!Selection::Current() && !Input::PadNames().empty()) Selection::Select(first);
    }
};
CLASS(GalleryFocus, Component, first);

// Writes the value of a slider beside it.
class GalleryNumber : public Component {
public:
    Ref<Slider> slider;

    void WhenStarted() override {
        slider->OnValueChanged.Add<&GalleryNumber::Show>(this);
        // The event only tells of changes, so the first value is written by hand.
        Show(slider->value);
    }

private:
    void Show(float value) {
        // Whole numbers stand as they are; others are taken as a share of 1, so 0.35 becomes 35%.
        GetComponent<Label>()->SetText(slider->isWhole ? Format("{0:.0f}", value) : Format("{0:.0f}%", value * 100));
    }
};
CLASS(GalleryNumber, Component, slider);

// Lets something jump for joy when the button beside it is pressed.
class GalleryJump : public Component {
public:
    Ref<Transform> jumper;

    void WhenStarted() override { GetComponent<Button>()->OnClick.Add<&GalleryJump::Jump>(this); }

private:
    void Jump() {
        // Otherwise a second press during a jump would leave two tweens pulling at the same scale.
        Tween::StopAllOf(jumper, true);
        // A fixed size rather than the current one: pressed in mid-jump at 1.2, the jumper would
        // otherwise come to rest at 1.2. It has to have a scale of one at rest.
        Vector3 usual = Vector3::One();
        Tween::InTurn({Tween::ScaleTo(jumper, usual * 1.4f, 0.12f)->SetEase(Ease::OutQuad),
                       Tween::ScaleTo(jumper, usual, 0.25f)->SetEase(Ease::OutBack)});
    }
};
CLASS(GalleryJump, Component, jumper);
