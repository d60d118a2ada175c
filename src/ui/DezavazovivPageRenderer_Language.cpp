/*
 * Fits the fonts, scales and header positions of the book's pages to the chosen language.
 * ForceUpdateLanguageFonts starts with the main text of the right page on show and goes on to the
 * headers, which are handled just when the page it was called on is the left one on show. The
 * first font found on a label is kept as the English one, so that check has to run before anything
 * else replaces the font.
 */
#include "guikit/qvFont.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "text/StringTableManager.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/GameUIRoot.h"

using Language = StringTableManagerTombrelSupportedLanguages;

static DezavazovivPageRenderer* Shown(DezavazovivPageRenderer* impending, DezavazovivPageRenderer* current) {
    return impending ? impending : current;
}
static DezavazovivPageRenderer* ShownRightPage() {
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    return Shown(book->m_ImpendingRightPageManager, book->m_CurrentRightPageManager);
}
static DezavazovivPageRenderer* ShownLeftPage() {
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    return Shown(book->m_ImpendingLeftPageManager, book->m_CurrentLeftPageManager);
}

void DezavazovivPageRenderer::ForceUpdateLanguageFonts() {
    DezavazovivPageRenderer* right = ShownRightPage();
    // A DEATH_RIGHT page keeps its text as it is; the headers are still checked.
    if (right && right->pageType != PageType::DEATH_RIGHT)
        if (qvLabel* text = right->MainText()) {
            CheckLanguageFonts(text);
            text->Localize();
        }
    ForceUpdateHeaderFonts();
}

void DezavazovivPageRenderer::CheckLanguageFonts(qvLabel* mainText) {
    // Has to precede the switch below, which may replace the font that is to be remembered.
    if (!EnglishFont) {
        EnglishFont = mainText->Font();
        OtherLanguageFont = GameUIRoot::Instance()->Manager()->DefaultFont();
    }
    const Language chosen = GameManager::Options()->m_currentLanguage;
    // The new language is stored before the page is reset. SetPageDataUnknown calls this method
    // again, finds the language unchanged and goes straight on to the font, so the two don't call
    // each other endlessly.
    if (std::exchange(m_cachedLanguage, chosen) != chosen && IsCatalogueDataPage()) SetPageDataUnknown(this);

    auto use = [mainText](qvFontBase* font, qvAtlas* atlas) {
        if (mainText->Font() == font) return;
        mainText->SetAtlas(atlas);
        mainText->SetFont(font);
    };
    // The first four languages keep the label's font and get a scale. The others get a font
    // together with the atlas it is drawn from.
    switch (StringTableManager::CurrentLanguage()) {
        case Language::JAPANESE:
        case Language::KOREAN:
        case Language::RUSSIAN:
        case Language::CHINESE: mainText->SetTextScale(3.6f); break;
        case Language::ENGLISH: use(EnglishFont, guiManager->DefaultAtlas()); break;
        default: use(OtherLanguageFont, GameUIRoot::Instance()->Manager()->DefaultAtlas());
    }
}

qvFontBase* DezavazovivPageRenderer::OtherHeaderFont() {
    // A null result does no harm, since CheckHeaderFonts leaves the label alone when it has no
    // font to set.
    return OrvikResources::Load<qvFontBase>("Alternate Fonts/AlagardExtended22");
}

void DezavazovivPageRenderer::ForceUpdateHeaderFonts() {
    if (ShownLeftPage() != this) return;
    if (pageType == PageType::EQUIPMENT_LEFT && HeaderBGSprite)
        HeaderBGSprite->SetIsVisible(GameManager::Options()->m_currentLanguage == Language::ENGLISH);
    const Transform* header = guiManager->transform()->Find("Scroll Panel/Header");
    if (!header) return;
    for (auto* label : header->gameObject()->GetComponentsInChildren<qvLabel>(true)) {
        // Labels deeper in the header get their font but aren't moved.
        const bool isPrimary = label->transform()->Parent() == header;
        // Noted once, before CheckHeaderFonts first moves the label. Read later, it could already
        // include a raise.
        if (isPrimary && !m_originalHeaderRelativeY) m_originalHeaderRelativeY = label->RelativePosition().y;
        CheckHeaderFonts(label, isPrimary);
    }
}

void DezavazovivPageRenderer::CheckHeaderFonts(qvLabel* headerLabel, bool isPrimaryLabel) {
    if (!BaseAlagardFont) {
        BaseAlagardFont = headerLabel->Font();
        OtherAlagardFont = OtherHeaderFont();
    }
    if (isPrimaryLabel) headerLabel->BringToFront();
    auto use = [headerLabel](qvFontBase* font, float scale) {
        // Skips the layout when font and scale are both right already.
        if (!font || (headerLabel->Font() == font && headerLabel->TextScale() == scale)) return;
        headerLabel->SetFont(font);
        headerLabel->SetTextScale(scale);
        headerLabel->PerformLayout();
    };
    float raise = 0;
    switch (StringTableManager::CurrentLanguage()) {
        case Language::ENGLISH: use(BaseAlagardFont, 4.666f); break;
        case Language::JAPANESE:
        case Language::RUSSIAN:
        case Language::CHINESE: break;
        // Korean moves the label but leaves its font, while the three languages above change
        // neither and return to the original height.
        case Language::KOREAN: raise = 16; break;
        default: use(OtherAlagardFont, 4); raise = 24;
    }
    if (!isPrimaryLabel || !m_originalHeaderRelativeY) return;
    const Vector3 place = headerLabel->RelativePosition();
    // Counted from the original height, so repeated calls don't add up. From 100, Korean gives 84,
    // the default languages 76 and English 100.
    const float y = *m_originalHeaderRelativeY - raise;
    if (place.y == y) return;
    headerLabel->SetRelativePosition({place.x, y, place.z});
    headerLabel->PerformLayout();
}
