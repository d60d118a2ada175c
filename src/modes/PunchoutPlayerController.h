#pragma once
#include "core/Question.h"
#include "modes/PunchoutGameActor.h"

class AIAnimator;
class DirectionalAnimation;
class Texture;
class spkSpriteAnimationClip;
class spkSpriteAnimator;
class spkTextMesh;
enum class PlayableCharacters : int;
enum class PunchoutPlayerControllerAction : int;

// The boxer of the player whose turn it is. He looks like that player's character.
class PunchoutPlayerController : public PunchoutGameActor {
public:
    using Action = PunchoutPlayerControllerAction;
    static constexpr int kLooks = 9;

    Ref<qvSprite> PlayerUiSprite;
    Ref<AIAnimator> CoopAnimator;  // a figure beside the ring that feels with the boxer
    Ref<qvSprite> starRemovedAnimationPrefab;
    Vector3 starRemovedOffset;
    Ref<qvSprite> waitPlayerFaceBase;  // shows the player who waits for a turn
    Ref<spkTextMesh> waitLabel;

    float InputBufferTime = 0.1f;  // a press counts for so long
    float MaxExhaust = 2.9f;       // misses add up to it
    float ExhauseRecoveryRate = 0.2f;
    float BlockStickyFriction = 0.1f;
    float DuckCameraSway = 0.4f, DodgeCameraSway = 0.7f, PunchCameraSway = 0.4f;
    float SuperBackCameraSway = 0.4f, SuperForwardCameraSway = 0.4f;
    Ref<Texture> CosmicTex;

    float CurrentExhaust = 0;
    bool IsZodov = false;  // the cosmic look: another character after every animation

    int PlayerID() const { return m_playerId; }  // the look
    bool IsSlinger() const { return m_playerId == 6; }
    bool IsDead() const override;

    void WhenStarted() override;
    void EachFrame() override;
    void ManualUpdate() override;
    void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) override;
    void Win();
    void Exhaust(std::optional<float> time = {});
    void AddStar();
    void RemoveStars();

    bool WasPressed(Action action);            // uses the press up
    static bool WasPressedRaw(Action action);  // it is down
    // By its button on the screen.
    static inline constinit Question<bool(Action action)> IsTouched{[](Action) { return false; }};

    static int LookOf(PlayableCharacters character);  // a random one for those who have none
    void SwapPlayer(int newPlayerIndex, bool keepZodov);
    static void SwapAnim(DirectionalAnimation& directionalAnim, const std::string& oldName, const std::string& newName);

    AIAnimator* EffectAnimator() const;  // of the effects around him
    void SetVfxIsAboveCharacter(bool value);
    void UpdateUI();
    void UpdateHPBar();

    // With two players.
    void WaitFace();
    void SetWaitFaceText(bool showWait);
    static int GetPlayerTypeId(PlayableCharacters playerType);
    void DelayRecoverHP();  // full health, a moment later
    void DelaySetHp();

private:
    void UpdateInput();
    void UpdateState();
    bool StartPunch();
    void WearCosmos();
    void ShowCosmosOnPortrait();
    void UpdateSuperEffects();
    void ShowWaitingPlayer();
    void HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    std::vector<float> m_inputLastPressed;  // seconds, by action; kUsedUp after it counted
    int m_playerId = 0;
    float timer = 0, maxTime = 1;  // until the other peer hears of the health again
};
