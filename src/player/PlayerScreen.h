#pragma once

class CameraController;
class GameActor;
class PlayerController;
struct ScreenShakeSettings;

// The screen on which a player sees what he does: what he uses and where he goes holds it, fades it, steers its camera.
// The copy of a partner has none, so nothing comes of it, and all that it gives is null.
//
//     PlayerScreen(*user).FadeToBlack(0.5f);
class PlayerScreen {
public:
    explicit PlayerScreen(const PlayerController& player);
    // What an enemy does, or nobody, is seen here.
    explicit PlayerScreen(const GameActor* actor);

    CameraController* Camera() const;
    void FadeToBlack(float duration, bool isBack = false, float holdTime = 0) const;
    // White, and back.
    void Flash(float duration, float holdTime = 0) const;
    void Flash(Color color, float duration, float holdTime) const;
    // All stands still for a moment, as if struck.
    void Freeze(float duration, float holdDuration) const;
    void Shake(const ScreenShakeSettings& settings, std::optional<Vector2> origin) const;
    void Letterbox(float targetFraction, float duration) const;
    // Without a menu, until it is released. Time goes on where a partner plays elsewhere.
    void Hold() const;
    void Release() const;

private:
    bool m_isHere;
};
