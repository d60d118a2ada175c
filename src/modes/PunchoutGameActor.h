#pragma once
#include "core/OrvikBehaviour.h"

class Material;
class PunchoutGameActorState;
class qvControl;
class qvSprite;

// A boxer. The match lets the player's and then the rat act, once a frame.
class PunchoutGameActor : public OrvikBehaviour {
public:
    Ref<qvSprite> HealthBarUI;
    std::vector<Ref<qvControl>> StarsUI;
    Ref<PunchoutGameActor> Opponent;

    float Health = 100;
    int Stars = 0;                          // the player spends them on a super punch
    Ref<PunchoutGameActorState> LastHitBy;  // what the other did when it last hurt this one
    Vector2 CameraOffset;                   // how far this boxer moves the camera
    bool IsYellow = false;                  // warns of a punch: who hits now earns a star

    virtual bool IsDead() const = 0;
    bool IsFarAway() const;

    PunchoutGameActorState* State() const { return m_state; }  // null when it does nothing
    void SetState(PunchoutGameActorState* value);

    void WhenStarted() override;
    virtual void ManualUpdate();
    // A blow from that side. A super punch uses stars. Some blows leave the boxer no reaction.
    virtual void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) {}

    // Until the animation ends, to the front or to a side. The other player's game shows it too.
    void Play(const std::string& name);
    void Play(const std::string& name, bool isLeft);
    void PlayAniForNet(const std::string& name, float facingDirection);  // told by the other player's game

    int CurrentFrame() const;         // of the animation
    float CurrentFrameFloat() const;  // with the part of it that has passed

    void MoveCamera(Vector2 offset, float time);

    // One flash at a time. Those in frames last as long as so many frames of the animation.
    void FlashDamage(float flashTime);
    void FlashWarn(float flashFrames);
    void PulseColor(Color color, float flashFrames);
    Routine FlashColor(Color overrideColor, float flashTime, bool roundtrip);
    void StopFlash();

    // With two players one boxes and the other watches. Always true in single play.
    static bool IsBoxingHere();

private:
    void PlayTowards(const std::string& name, float facingDirection);
    float FramesPerSecond() const;
    void StartFlash(Color color, float seconds, bool roundtrip);
    void FindMaterialsToFlash();
    void ShowFlash(Color base, Color color, float strength);
    void EndFlash();

    Ref<PunchoutGameActorState> m_state;

    Ref<RunningRoutine> m_flashCoroutine;
    bool m_isFlashing = false;
    std::vector<Ref<Material>> materialsToFlash;
    std::vector<Ref<Material>> outlineMaterialsToFlash;
    std::vector<Ref<Material>> materialsToEnableBrightnessClampOn;
    std::vector<Color> sourceColors;  // of the outlines

    Vector2 m_cameraVelocity, m_cameraTarget;
    float m_cameraTime = 0;
};
