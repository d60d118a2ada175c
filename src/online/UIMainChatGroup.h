#pragma once
#include "app/UIElementBase.h"
#include "core/Overlays.h"
#include "engine/widgets/ScrollList.h"

class Button;
class CanvasGroup;
class ClickCallback;
class Label;
class LayoutRect;
class ScreenKeyboard;
class UIMainWindow;

// A line of the chat.
class UIMainChatTextCellView : public ScrollCell {
public:
    Ref<Label> m_Text;

    void SetData(const std::string& content);
};

// The chat of the main window. A touch begins a line. In the hand its texts are larger, and it shows only what was said
// last, which passes by where it is long, until somebody writes.
class UIMainChatGroup : public UIElementBase, public IScrollListDelegate {
public:
    Ref<UIMainWindow> uiMainWindow;
    Ref<ScrollList> m_Scroller;
    Ref<UIMainChatTextCellView> m_CellPrefab;
    Ref<ClickCallback> m_ClickCallback;
    Ref<Button> closeBtn;
    Ref<CanvasGroup> canvasGroup;
    Ref<LayoutRect> input;  // the place in which is written
    Ref<Label> inputText;   // what is written now

    // While a line is typed.
    static inline Ref<ScreenKeyboard> touchScreenKeyboard;

    void OnAwake() override;
    void WhenEnabled() override;
    void Show() override;
    void WhenDisabled() override { DropKeyboard(); }
    void EachFrame() override;
    void WhenFocused(bool isFocused) override;

    // Begins a line, or goes on with it.
    void ClickBtn_OnClick();
    // Whether the key that ends a line begins one now: nothing else waits for it.
    static bool HearsKey();

    int GetNumberOfCells(ScrollList*) override { return static_cast<int>(ShowChatDataList.size()); }
    float GetCellViewSize(ScrollList* list, int dataIndex) override;
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) override;

private:
    void AddAllChatMessageToShow();
    // What its size depends on.
    struct Paper {
        float fontSize = 0;
        size_t lines = 0;
        size_t said = 0;  // since the beginning
        bool isWriting = false;
        float button = 0;
        float lift = 0;  // off the stick

        bool operator==(const Paper&) const = default;
    };

    void ShowPaper();
    float FindLift() const;
    void Arrange(const Paper& paper);
    void SizeTexts(float fontSize);
    void LetLastPass() const;
    void Fill(UIMainChatTextCellView& cell, int dataIndex);
    void CloseBtn_OnClick();
    void ShowWriting(const std::string& text);
    void WatchKeyboard();
    void DropKeyboard();
    void PutOff();
    static void DealInput(const std::string& content);

    Overlay m_writing;
    std::string m_begun;                        // what a fight has interrupted
    std::vector<std::string> ShowChatDataList;  // the last ones, the oldest first
    size_t m_said = 0;
    float timer = 0;  // since something happened here
    Paper m_shown;
    float m_usualFont = 0, m_usualLine = 0;
    float m_hidden = 0;  // of what was said last, for which there is no room
};
