#include "guikit/qvLabel.h"
#include "text/StringTableManager.h"

// Gives the label beside it a text of its own in English, and one of the tables' in other languages, whenever the label
// is shown or switched.
class ConditionalTranslator : public Component {
public:
    std::string EnglishText;
    std::string NonEnglishItemsKey;
    bool useUiTable = false;  // the key is one of the GUI kit's

    void WhenStarted() override;

private:
    void HandleTranslation(qvControl* control, bool value);
    void SetText(const std::string& text);

    Ref<qvControl> m_control;
};
CLASS(ConditionalTranslator, Component, EnglishText, NonEnglishItemsKey, useUiTable);

void ConditionalTranslator::WhenStarted() {
    m_control = GetComponent<qvControl>();
    if (!m_control) return;
    m_control->IsEnabledChanged.Add<&ConditionalTranslator::HandleTranslation>(this);
    m_control->IsVisibleChanged.Add<&ConditionalTranslator::HandleTranslation>(this);
}

void ConditionalTranslator::HandleTranslation(qvControl*, bool) {
    bool isEnglish = StringTableManager::CurrentLanguage() == StringTableManager::TombrelSupportedLanguages::ENGLISH;
    m_control->SetIsLocalized(!isEnglish && useUiTable);
    if (isEnglish)
        SetText(EnglishText);
    else
        SetText(useUiTable ? NonEnglishItemsKey : StringTableManager::GetItemsString(NonEnglishItemsKey));
}

void ConditionalTranslator::SetText(const std::string& text) {
    if (auto* label = As<qvLabel>(m_control)) label->SetText(text);
}
