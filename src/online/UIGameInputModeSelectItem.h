#pragma once
#include "app/UIElementBase.h"
#include "engine/widgets/PointerEvents.h"

class FilmPlayer;
class Image;
class Label;

// A choice of two, both of which are written beside the switch: 0 is the left one.
class UIGameInputModeOptionItem : public UIElementBase, public IPointerClick {
public:
    Ref<Label> m_TextLeft, m_TextRight;
    Ref<Image> m_StateImg;
    Event<void(int data, int state)> OnValueChange;

    int SelectState() const { return m_SelectState; }
    // Without an event.
    void SetSelectState(int state);
    void SetData(int data) { m_Data = data; }
    void SetText(const std::string& left, const std::string& right);
    void OnPointerClick(const PointerEvent& event) override { Flip(); }
    void Flip();

private:
    int m_Data = 0;
    int m_SelectState = 0;
};

// A card that stands for a way to play, with a film about it.
class UIGameInputModeSelectItem : public UIElementBase, public IPointerClick {
public:
    Ref<Image> m_ImgBgContent;
    Ref<GameObject> m_BgActive, m_PointActive, m_PointInactive;
    Ref<Label> m_TextTitle;
    Ref<FilmPlayer> m_VideoPlayer;
    Event<void(int data, bool isOn)> onValueChange;

    int Data() const { return m_Data; }
    void SetData(int data, const std::string& title);
    bool IsOn() const { return m_IsOn; }
    void SetIsOn(bool value);
    void OnPointerClick(const PointerEvent& event) override { SetIsOn(true); }

private:
    void RefreshUI();

    int m_Data = 0;
    bool m_IsOn = false;
};
