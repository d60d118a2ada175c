/*
 * Adjusts GUI objects through small components that work independently and share no state. Each
 * reads what it needs from its own object in WhenStarted. After that, some compare or set values
 * in EachFrame, while QVMaxScaler and QVTextureSwapper act only when their control reports a
 * change of resolution or visibility.
 */
#include "engine/gfx/Camera.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/AimDevice.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

// Small helpers that stand beside controls.

// Removes an effect when its animation has been played.
class QVAnimatorDestroyer : public Component {
public:
    void WhenStarted() override { m_animator = GetComponent<qvSpriteAnimation>(); }
    void EachFrame() override {
        // autoStart doubles as a memory. Still set while nothing plays, it means that the
        // animation has yet to begin and the effect must stay; once cleared, the first frame
        // without playing ends the object.
        if (m_animator->IsPlaying())
            m_animator->autoStart = false;
        else if (!m_animator->autoStart)
            gameObject()->Destroy();
    }

private:
    Ref<qvSpriteAnimation> m_animator;
};
CLASS(QVAnimatorDestroyer, Component);

// Makes a sprite as large as the screen allows without cutting or stretching it, and centres it.
class QVMaxScaler : public Component {
public:
    void WhenStarted() override {
        m_control = GetComponent<qvControl>();
        m_control->ResolutionChangedPostLayout.Add<&QVMaxScaler::HandleResolutionChanged>(this);
        Apply();
    }

private:
    void HandleResolutionChanged(qvControl* control, Vector3 before, Vector3 after) { Apply(); }

    void Apply() {
        const auto* sprite = As<qvSprite>(m_control);
        const qvAtlasItemInfo* picture = sprite ? sprite->SpriteInfo() : nullptr;
        if (!picture) return;
        const Vector2 screen = m_control->GetManager()->GetScreenSize();
        const float aspect = picture->sizeInPixels.x / picture->sizeInPixels.y;
        const bool isTall = aspect < screen.x / screen.y;
        // A picture of 400 by 400 on a screen of 1920 by 1080 counts as tall and becomes 1080 by
        // 1080, which the code below places at (420, 0).
        const Vector2 size = isTall ? Vector2(screen.y * aspect, screen.y) : Vector2(screen.x, screen.x / aspect);
        if (m_control->size == size) return;
        const Vector2 place = (screen - size) / 2;
        m_control->SetAnchor(qvAnchorStyle::None);
        m_control->SetSize(size);
        m_control->SetRelativePosition({place.x, place.y, m_control->RelativePosition().z});
    }

    Ref<qvControl> m_control;
};
CLASS(QVMaxScaler, Component);

// Says something else to players who use their fingers.
class TextForFingers : public Component {
public:
    std::string text;

    // Keeps the localization key, which goes back into Text when fingers are no longer used.
    void WhenStarted() override { m_usualText = GetComponent<qvControl>()->GetLocalizationKey(); }
    void EachFrame() override {
        const bool usesFingers = AimDevice::UsesFingers();
        // Goes on only after a change. The flag starts as false, so a player with fingers gets the
        // other text on the first frame.
        if (std::exchange(m_usesFingers, usesFingers) == usesFingers) return;
        auto* control = GetComponent<qvControl>();
        // The member is looked up by name in the control's own class, which therefore needs one
        // called Text.
        DataMember::Find(control->GetClass(), "Text").Set(control, usesFingers ? text : m_usualText);
    }

private:
    std::string m_usualText;
    bool m_usesFingers = false;
};
CLASS(TextForFingers, Component, text);

// Keeps a GUI as high as it was made for, whatever the screen.
class QVScaleFixer : public Component {
public:
    void WhenStarted() override {
        m_manager = GetComponent<qvGUIManager>();
        EachFrame();  // before it is drawn
    }
    void EachFrame() override {
        m_manager->SetUIScaleLegacyMode(false);
        // With 1080 pixels and a fixed height of 720 the scale is 1.5; the casts keep the
        // fraction.
        m_manager->SetUIScale(static_cast<float>(m_manager->RenderCamera()->PixelHeight()) /
                              static_cast<float>(m_manager->FixedHeight()));
    }

private:
    Ref<qvGUIManager> m_manager;
};
CLASS(QVScaleFixer, Component);

// Shows a picture with a text in it for English, and another one for all other languages.
class QVTextureSwapper : public Component {
public:
    std::string EnglishSpriteName;
    std::string OtherSpriteName;

    void WhenStarted() override {
        m_control = GetComponent<qvControl>();
        if (!m_control) return;
        m_control->IsVisibleChanged.Add<&QVTextureSwapper::HandleVisibleChanged>(this);
        if (m_control->IsVisible()) Apply();
    }

private:
    // Runs on showing and on hiding alike, so a changed language takes effect when visibility next
    // changes.
    void HandleVisibleChanged(qvControl* control, bool isVisible) { Apply(); }

    void Apply() {
        const bool isEnglish =
            GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::ENGLISH;
        if (auto* sprite = As<qvSprite>(m_control))
            sprite->SetSpriteName(isEnglish ? EnglishSpriteName : OtherSpriteName);
    }

    Ref<qvControl> m_control;
};
CLASS(QVTextureSwapper, Component, EnglishSpriteName, OtherSpriteName);
