/*
 * Independent components for the HUD, which read the global managers and update the control on
 * their own object, mostly once a frame. The portrait and the ghost's hint find their player
 * through FindPlayer, which may return null, so the one waits for him and the other stays hidden.
 * The two listeners at the end answer clicks instead, and close the panel in which their buttons
 * lie.
 */
#include "actors/HealthHaver.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/scene/Members.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "net/GameNetPortal.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "text/spkTextMesh.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "view/Pixelator.h"

// Small things on the HUD that mind themselves.

// The clock of the run, below the money. With a text mesh that shows it instead of the label, it has milliseconds.
class SpeedrunTimer : public Component {
public:
    Ref<qvSprite> iconSprite;
    Ref<spkTextMesh> spkTarget;

    // Place does nothing before the label is known, so it is called here after the lookup as well
    // as on enabling.
    void WhenStarted() override {
        m_label = GetComponent<qvLabel>();
        if (spkTarget) spkRenderer = spkTarget->GetComponent<Renderer>();
        Place();
    }
    void WhenEnabled() override { Place(); }

    void EachFrame() override {
        if (!m_label) return;
        // A hidden clock is neither moved nor given a new text.
        if (!UpdateVisible()) return;
        PlaceBelowMoney();
        const float played = GameStatsManager::Instance()->GetSessionStatValue(TrackedStats::TIME_PLAYED);
        const int seconds = Mathf::FloorToInt(played);
        // The part after the whole seconds: 75.25 gives 75 seconds and 250 milliseconds.
        const int milliseconds = Mathf::FloorToInt((played - static_cast<float>(seconds)) * 1000);
        if (spkTarget)
            ShowOnMesh(seconds, milliseconds);
        else
            ShowOnLabel(seconds, milliseconds);
    }

private:
    void Place() {
        constexpr float kBelow = -590;
        if (!m_label || !iconSprite) return;
        for (qvControl* control : std::initializer_list<qvControl*>{m_label, iconSprite}) {
            // Only the height is changed; label and icon keep their own x and z.
            const Vector3 place = control->Position();
            control->SetPosition({place.x, kBelow, place.z});
        }
    }

    // Whether there is anything to show.
    bool UpdateVisible() {
        const bool isWanted =
            GameManager::Options()->SpeedrunMode && GameManager::HasInstance() &&
            GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::FOYER;
        qvControl* parent = m_label->Parent();
        if (!spkTarget) {
            // The parent carries the wish, and the label then tells whether it can really be seen,
            // which also depends on what lies above it.
            parent->SetIsVisible(isWanted);
            return m_label->IsVisible();
        }
        // Acts on a change only. The label stays hidden here, as the mesh shows the time in its
        // stead.
        if (isWanted != spkRenderer->IsEnabled()) {
            parent->SetIsVisible(isWanted);
            m_label->SetIsVisible(false);
            spkRenderer->SetEnabled(isWanted);
        }
        return isWanted;
    }

    void PlaceBelowMoney() {
        constexpr float kGap = 3;
        // The label and the coins are nested alike: the panel to move or to measure is two levels
        // up from each.
        qvControl* panel = m_label->Parent()->Parent();
        qvControl* money =
            GameUIRoot::HasInstance() ? GameUIRoot::Instance()->p_playerCoinLabel->Parent()->Parent() : nullptr;
        if (!panel || !money) return;
        Vector3 place = panel->RelativePosition();
        // Follows the money each frame: with that at 30 and 40 high, the clock stands at 73.
        place.y = money->RelativePosition().y + money->Height() + kGap;
        panel->SetRelativePosition(place);
    }

    void ShowOnMesh(int seconds, int milliseconds) {
        constexpr float kPixels = 16 * 3;
        // 3725 seconds and 250 milliseconds become 1:02:05.250. The hours keep one digit, so after
        // 9 comes 0.
        spkTarget->SetText(
            Format("{0}:{1:02}:{2:02}.{3:03}", seconds / 3600 % 10, seconds / 60 % 60, seconds % 60, milliseconds));
        // Derived from the label's units on each call, so the mesh follows a change in the scale
        // of the GUI.
        spkTarget->SetScale(Vector3::One() * (m_label->PixelsToUnits() * kPixels));
    }

    // Days are left out.
    void ShowOnLabel(int seconds, int milliseconds) {
        // Hours start again after 24: 90000 seconds, which are 25 hours, show 1:00:00.
        const int hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
        // Centiseconds change nearly every frame, so that text is always set; 257 milliseconds
        // give 25. Without them it is set once a second. Second 0 is an exception, because the
        // remembered value starts at 0 too and the first text would be left out.
        if (GameManager::Options()->DisplaySpeedrunCentiseconds) {
            m_label->SetText(Format("{0}:{1:02}:{2:02}.{3:02}", hours, minutes, seconds % 60, milliseconds / 10));
        } else if (seconds == 0 || seconds != m_lastPlayedSeconds) {
            m_lastPlayedSeconds = seconds;
            m_label->SetText(Format("{0}:{1:02}:{2:02}", hours, minutes, seconds % 60));
        }
    }

    Ref<Renderer> spkRenderer;
    Ref<qvLabel> m_label;
    int m_lastPlayedSeconds = 0;
};
CLASS(SpeedrunTimer, Component, iconSprite, spkTarget);

static PlayerController* FindPlayer(bool isSecond) {
    if (!GameManager::HasInstance()) return nullptr;
    GameManager* manager = GameManager::Instance();
    // Without local co-op, a question for the second player is answered with the first. The result
    // can still be null while no player exists.
    return isSecond && GameManager::IsLocalCoop() ? manager->SecondaryPlayer() : manager->PrimaryPlayer();
}

// Shows who a player is.
class PlayerIdentityPortraitDoer : public Component {
public:
    bool IsPlayerTwo = false;

    // The player may not be there yet when the HUD starts, so a routine waits for him.
    void WhenStarted() override { StartRoutine(ShowWhenThere()); }

    // The sprite names don't follow the names of the characters, as with Soldier or CoopCultist,
    // so they can't be put together from them. A character without a case gets the default at the
    // end.
    static std::string GetPortraitSpriteName(PlayableCharacters character) {
        switch (character) {
            case PlayableCharacters::Convict: return "Player_Convict_001";
            case PlayableCharacters::Robot: return "Player_Robot_001";
            case PlayableCharacters::Ninja: return "Player_Ninja_001";
            case PlayableCharacters::Cosmonaut: return "Player_Cosmonaut_001";
            case PlayableCharacters::Soldier: return "Player_Marine_001";
            case PlayableCharacters::Guide: return "Player_Guide_001";
            case PlayableCharacters::CoopCultist: return "Player_Coop_Pink_001";
            case PlayableCharacters::Bullet: return "Player_Bullet_001";
            case PlayableCharacters::Zodov: return "Player_Zodov_minimap_001";
            case PlayableCharacters::Zoruvezade: return "Player_Slinger_001";
            default: return "Player_Rogue_001";
        }
    }

private:
    Routine ShowWhenThere() {
        while (!FindPlayer(IsPlayerTwo)) co_await NextFrame();
        // Looked up again, but without a wait in between, so the player found by the loop is still
        // there.
        GetComponent<qvSprite>()->SetSpriteName(GetPortraitSpriteName(FindPlayer(IsPlayerTwo)->characterIdentity));
    }
};
CLASS(PlayerIdentityPortraitDoer, Component, IsPlayerTwo);

// Where a ghost's guns were: how he comes back, and what he can do until then. Online they are at the right, over the
// partner's fight, and go when they are read.
class GhostHint : public Component {
public:
    bool IsPlayerTwo = false;

    void EachFrame() override {
        // Whoever plays with his fingers doesn't count as online here, and so gets this hint in
        // local co-op only.
        const bool isOnline = GameNetPortal::IsMultiplayerMode() && !AimDevice::UsesFingers();
        // Online, only the second hint is used. FindPlayer then falls back to the primary player,
        // so it still speaks of the one at this computer.
        const bool isHere = GameManager::IsLocalCoop() || (isOnline && IsPlayerTwo);
        const PlayerController* player = isHere ? FindPlayer(IsPlayerTwo) : nullptr;
        const bool isGhost = player && PlayerRevival::IsAwaited(*player);
        // Back to 0 as soon as he is no ghost, so the next death has the full reading time again.
        m_shownFor = isGhost ? m_shownFor + Time::DeltaTime() : 0;
        // The limit holds online only; in local co-op the hint stays for as long as he is a ghost.
        const bool isRead = isOnline && m_shownFor > kReadingTime;
        GetComponent<qvControl>()->SetIsVisible(isGhost && !isRead && GameUIRoot::Instance()->IsCoreUIVisible());
    }

private:
    static constexpr float kReadingTime = 12;  // in seconds
    float m_shownFor = 0;
};
CLASS(GhostHint, Component, IsPlayerTwo);

// Gives way to the buttons of the first player, as long as he uses his fingers beside a second one.
class RoomForFingers : public Component {
public:
    // How far the control moves, in the units of its relative position.
    Vector2 way;

    void EachFrame() override {
        const Vector2 newShift = GameUIRoot::Instance()->HasRoomForFingers() ? way : Vector2();
        // Only the difference to the last frame is applied. With a way of (0, -50) that is (0,
        // -50) once, then nothing, and (0, 50) when the room is no longer needed. Moves made by
        // others in the meantime are kept.
        const Vector2 change = newShift - std::exchange(m_shift, newShift);
        if (change == Vector2()) return;
        auto* control = GetComponent<qvControl>();
        control->SetRelativePosition(control->RelativePosition() + Vector3(change));
    }

private:
    Vector2 m_shift;
};
CLASS(RoomForFingers, Component, way);

// Shows one of the account's statistics.
class SimpleStatLabel : public Component {
public:
    TrackedStats stat{};

    void WhenStarted() override { m_label = GetComponent<qvLabel>(); }
    void EachFrame() override {
        // A label that nobody sees costs no lookup.
        if (!m_label || !m_label->IsVisible() || !GameStatsManager::HasInstance()) return;
        // Rounded down: 12.9 shows 12.
        const float value = GameStatsManager::Instance()->GetPlayerStatValue(stat);
        m_label->SetText(IntToStringSansGarbage::GetStringForInt(Mathf::FloorToInt(value)));
    }

private:
    Ref<qvLabel> m_label;
};
CLASS(SimpleStatLabel, Component, stat);

// Moves a touch button, whose offset is in pixels of a screen of 1920 by 1080, to its place on other screens.
class SwapUIAdaptive : public Component {
public:
    Ref<TouchButtonControl> touchButtonControl;

    // Scales the offset in place, which is right only once for each button: a second run would
    // scale the result again.
    void WhenStarted() override {
        // Between these two ratios the screen counts as 16 by 9. The method then returns before
        // SetOffset, and the button keeps its offset as it was, without the scaled height.
        constexpr float kWidth = 1920, kHeight = 1080, kNarrow = 1.7f, kWide = 1.8f;
        const auto width = static_cast<float>(Display::Width()), height = static_cast<float>(Display::Height());
        if (!touchButtonControl) touchButtonControl = GetComponent<TouchButtonControl>();
        Vector2 offset = touchButtonControl->Offset();
        offset.y *= height / kHeight;
        if (width / height < kNarrow) {
            offset.x *= width / kWidth;
            // 0.5625 is 9 / 16, so this adds half of what the screen is higher than a 16 by 9
            // picture of its width. At 1600 by 1200 that is (1200 - 900) / 2 = 150, less the 100.
            offset.y += (height - 0.5625f * width) / 2 - 100;
        } else if (width / height > kWide) {
            // The width of a 16 by 9 screen of this height takes the place of the real one: a
            // height of 1080 gives 1920, so at 2400 by 1080 the offset's x stays as it is.
            offset.x *= height / 810 * 1440 / kWidth;
        } else {
            return;
        }
        touchButtonControl->SetOffset(offset);
    }
};
CLASS(SwapUIAdaptive, Component, touchButtonControl);

// --- The buttons of the question whether a player really dies; their objects lie in its panel ---

class UndieListener : public Component {
public:
    void OnClick(qvControl* control, qvMouseEventArgs* mouseEvent) {
        qvGUIManager::PopModal();
        Pixelator::Instance()->LerpToLetterbox(0.5f, 0);
        PlayerController* player = GameManager::Instance()->PrimaryPlayer();
        // Life comes back while the game is still paused, so that it doesn't run on with a player
        // who has none.
        HeroLife::GiveBack(*player);
        // The parent is the panel of the question; hiding it takes both buttons away.
        transform()->Parent()->gameObject()->SetActive(false);
        GameManager::Instance()->Unpause();
        player->ClearDeadFlags();
    }
};
CLASS(UndieListener, Component);
METHODS(UndieListener, OnClick);

class DemoDieListener : public Component {
public:
    void OnClick(qvControl* control, qvMouseEventArgs* mouseEvent) {
        qvGUIManager::PopModal();
        // The empty argument is a zero direction: this death has no blow behind it.
        GameManager::Instance()->PrimaryPlayer()->healthHaver()->Die({});
        transform()->Parent()->gameObject()->SetActive(false);
    }
};
CLASS(DemoDieListener, Component);
METHODS(DemoDieListener, OnClick);
