/*
 * When its object starts, this opens one text box at the object's position, and a string picks the
 * kind of box. The choice is made once, so later changes to the fields don't affect a box already
 * requested.
 */
#include "text/TextBoxManager.h"

// Says something, in a scene that shows the boxes for it.
class TextBoxShow : public Component {
public:
    std::string text;
    std::string kind;  // speech when empty; also thought, info, letter, stone, wood and note
    // Every kind gets this inverted, as instant; only the speech box also takes it directly.
    bool reveals = false;

    void WhenStarted() override {
        const Vector3 place = transform()->Position();
        constexpr float kDuration = -1;
        const bool instant = !reveals;
        if (kind.empty())
            TextBoxManager::ShowTextBox(place, transform(), kDuration, text, {}, instant,
                                        TextBoxManager::BoxSlideOrientation::NO_ADJUSTMENT, reveals);
        // These tests are separate, but kind can equal only one of the strings, so at most one box
        // opens. An unlisted value such as "Stone" matches none and shows nothing.
        if (kind == "thought") TextBoxManager::ShowThoughtBubble(place, transform(), kDuration, text, instant);
        if (kind == "info") TextBoxManager::ShowInfoBox(place, transform(), kDuration, text, instant);
        if (kind == "letter") TextBoxManager::ShowLetterBox(place, transform(), kDuration, text, instant);
        if (kind == "stone") TextBoxManager::ShowStoneTablet(place, transform(), kDuration, text, instant);
        if (kind == "wood") TextBoxManager::ShowWoodPanel(place, transform(), kDuration, text, instant);
        if (kind == "note") TextBoxManager::ShowNote(place, transform(), kDuration, text, instant);
    }
};
CLASS(TextBoxShow, Component, text, kind, reveals);
