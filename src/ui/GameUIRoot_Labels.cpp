/*
 * Puts texts over the world and runs what follows a boss or a first visit. Damage numbers borrow
 * labels from m_inactiveDamageLabels and give them back when their routine ends, while labels
 * beside things stay in m_defaultLabels until they are removed by target or by label. The end of
 * the boss camera opens the result page of the weekly challenge and shields the players while it
 * is open. The lessons run in order, the keys first and then what two do together.
 */
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "bosses/common/BossKillCam.h"
#include "core/CoroutineComponent.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvVectorExtensions.h"
#include "input/AimDevice.h"
#include "input/NewMove.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/TogetherLesson.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "ui/DefaultLabelController.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/LevelNameUIManager.h"
#include "view/camera/CameraController.h"

// --- Damage numbers ---

Vector3 GameUIRoot::OverWorld(Vector3 point) {
    Vector3 place = qvFollowObject::ConvertWorldSpaces(point, GameManager::Instance()->MainCameraController()->Camera(),
                                                       Manager()->RenderCamera());
    return {place.x, place.y, 0};
}

void GameUIRoot::DoDamageNumber(Vector3 worldPosition, float heightOffGround, int damage) {
    // A new label is made just when none is free, so the pool grows to the largest number shown at
    // once.
    if (m_inactiveDamageLabels.empty()) {
        GameObject* copy = GameObject::Instantiate(OrvikResources::Load("DamagePopupLabel"), transform());
        m_inactiveDamageLabels.push_back(copy->GetComponent<qvLabel>());
    }
    Ref<qvLabel> label = m_inactiveDamageLabels.front();
    // Out of the list the label belongs to this number alone, until HandleDamageNumberCR puts it
    // back.
    m_inactiveDamageLabels.erase(m_inactiveDamageLabels.begin());
    label->gameObject()->SetActive(true);
    label->SetText(IntToStringSansGarbage::GetStringForInt(damage));
    label->SetColor(Color::Red());
    // The last use faded the label out, so it has to be made opaque again.
    label->SetOpacity(1);
    label->transform()->SetPosition(QuantizeFloor(OverWorld(worldPosition), GridStep(label)));
    // The floor lies below the starting point: y 10 with a height of 1.5 makes the number bounce
    // at 8.5.
    label->StartRoutine(this, HandleDamageNumberCR(worldPosition, worldPosition.y - heightOffGround, label));
}

// It jumps up, bounces off the floor and fades away.
Routine GameUIRoot::HandleDamageNumberCR(Vector3 position, float floor, Ref<qvLabel> label) {
    constexpr float kDuration = 1.5f, kGravity = -50, kBounce = 0.5f;
    // An upward speed of 20 against a gravity of 50 peaks after 0.4 seconds, about 4 units up.
    Vector3 velocity(Mathf::Lerp(-8, 8, Random::Value()), Random::Range(15.0f, 25.0f));
    // A pause ends the number at once instead of freezing it, and the label still goes back to the
    // pool.
    for (float elapsed = 0; elapsed < kDuration && !GameManager::Instance()->IsPaused();) {
        const float delta = OrvikTime::DeltaTime();
        elapsed += delta;
        velocity.y += kGravity * delta;
        position += velocity * delta;
        // The part that went below the floor is mirrored at half size: with the floor at 5, a y of
        // 4.8 becomes 5.1, and a fall of 10 becomes a rise of 5.
        if (position.y < floor) {
            velocity.y *= -kBounce;
            position.y = floor + (floor - position.y) * kBounce;
        }
        label->transform()->SetPosition(OverWorld(position));
        label->SetOpacity(1 - elapsed / kDuration);
        co_await NextFrame();
    }
    m_inactiveDamageLabels.push_back(label);
    label->gameObject()->SetActive(false);
}

// --- Texts beside things ---

GameObject* GameUIRoot::RegisterDefaultLabel(Transform* attachTransform, Vector3 offset, const std::string& text) {
    GameObject* copy = GameObject::Instantiate(OrvikResources::Load("DefaultLabelPanel"), transform());
    auto* label = copy->GetComponent<DefaultLabelController>();
    label->label->SetText(text);
    label->Trigger(attachTransform, offset);
    m_defaultLabels.push_back(label);
    return copy;
}

bool GameUIRoot::TransformHasDefaultLabel(Transform* attachTransform) const {
    // A label may have been destroyed elsewhere while its entry stays in the list, so each entry
    // is tested before it is read.
    return std::ranges::any_of(m_defaultLabels,
                               [=](const auto& label) { return label && label->targetObject == attachTransform; });
}

void GameUIRoot::DeregisterDefaultLabel(Transform* attachTransform) {
    std::erase_if(m_defaultLabels, [=](const auto& label) {
        if (!label || label->targetObject != attachTransform) return false;
        label->gameObject()->Destroy();
        return true;
    });
}

// Takes away this one label, whatever its target. It must be alive, since its object is asked for
// without a test.
void GameUIRoot::ForceRemoveDefaultLabel(DefaultLabelController* label) {
    std::erase(m_defaultLabels, label);
    label->gameObject()->Destroy();
}

void GameUIRoot::ClearAllDefaultLabels() {
    for (DefaultLabelController* label : m_defaultLabels)
        if (label) label->gameObject()->Destroy();
    m_defaultLabels.clear();
}

void GameUIRoot::ToggleAllDefaultLabels(bool visible, const std::string& reason) {
    // Visibility follows the combined value of the reasons, so a call with true can leave the
    // labels hidden while another reason holds.
    m_defaultLabelsHidden.SetOverride(reason, !visible);
    for (const DefaultLabelController* label : m_defaultLabels)
        if (label && label->panel) label->panel->SetIsVisible(!m_defaultLabelsHidden.Value());
}

// --- The end of a boss ---

void GameUIRoot::HandleBossKillCameraOver() {
    if (GameEntry::Coroutine()) GameEntry::Coroutine()->Run(AfterBossKillCamera());
}

// The weekly challenge ends with its boss. It shows its result even when the HUD goes.
FreeRoutine GameUIRoot::AfterBossKillCamera() {
    Log::Message("Boss 死亡镜头完成！");
    if (!DataCenterComponent::IsWeekChallenge()) co_return;
    DataCenterComponent* data = GameEntry::DataCenter();
    data->IsOverLayerAndDataUpdate = true;
    data->IsPassLevel = true;
    if (PlayerController* player = OwnPlayer()) player->HandleDeathPhotographyPublic();
    co_await NextFrame();
    Log::Message("打开胜利结算！");
    DezavazovivController::Instance()->OpenDezavazoviv(true, true);
    // Time goes on behind the page.
    static constexpr const char* kReason = "victory page";
    // This copy makes sure that the players shielded here are the ones released below, even if the
    // game's list changes meanwhile. Its entries can become empty, hence the test in both loops.
    const std::vector<Ref<PlayerController>> players = GameManager::Instance()->AllPlayers();
    for (PlayerController* player : players)
        if (player) player->healthHaver()->SetIsVulnerable(false, kReason);
    const auto isOpen = [] {
        const DezavazovivController* book = DezavazovivController::Instance();
        return book && (book->IsOpen() || book->IsOpening());
    };
    // The wait comes before the first test, which gives the page a frame to begin opening. A page
    // that is gone counts as closed, so the players don't stay shielded.
    do {
        co_await NextFrame();
    } while (isOpen());
    // The reason must be the same as above, or the shield would not be lifted.
    for (PlayerController* player : players)
        if (player) player->healthHaver()->SetIsVulnerable(true, kReason);
}

// --- The first lesson ---

static bool IsForTwo() {
    // Without a data center the game counts as not being for two.
    const DataCenterComponent* center = GameEntry::DataCenter();
    return center && center->NetGameMode() == NetGameModeEnum::DoubleStory;
}

// Who meets somebody online for the first time reads what two do together, while nobody is in danger yet.
static void TeachNewPair() {
    const GameManager* game = GameManager::Instance();
    // A level that is still loading doesn't count as the hall yet.
    const bool isInHall = game->IsFoyer() && !game->IsLoadingLevel();
    if (isInHall && IsForTwo() && GameNetPortal::IsMultiplayerMode() && !TogetherLesson::WasRead())
        TogetherLesson::Teach();
}

void GameUIRoot::TriggerDemoModeTutorialScreens() {
    GameStatsManager& stats = *GameStatsManager::Instance();
    // The record for two begins with everything done, and takes over what the host has done, though its players may be
    // new.
    const bool isForTwo = IsForTwo();
    const bool isKnown = KeysLesson::WasRead() || (!isForTwo && stats.GetFlag(TombrelFlags::TUTORIAL_COMPLETED));
    const bool isWeekForTwo = GameNetPortal::IsMultiplayerMode() && !isForTwo;  // begun by those who have played
    // Each of these skips the lesson about the keys, but the one for a new pair still gets its
    // chance.
    if (demoTutorialPanels_Controller.empty() || isKnown || isWeekForTwo ||
        (!isForTwo && stats.GetFlag(TombrelFlags::INTERNALDEBUG_HAS_SEEN_DEMO_TEXT)))
        return TeachNewPair();
    // Both notes are made before the lesson starts, so one that is broken off isn't begun again.
    stats.SetFlag(TombrelFlags::INTERNALDEBUG_HAS_SEEN_DEMO_TEXT, true);
    KeysLesson::NoteRead();
    StartRoutine(HandleDemoModeTutorialScreens());
}

Routine GameUIRoot::HandleDemoModeTutorialScreens() {
    // Waiting here keeps the two lessons from overlapping. Without a leading player the second one
    // comes at once.
    if (PlayerController* player = LeadingPlayer()) co_await KeysLesson::Teach(player);
    TeachNewPair();
}

Routine GameUIRoot::HandleGenericPositionLerp(Ref<qvControl> targetControl, Vector3 delta, float duration) {
    // The start is read once and each step is counted from it, so steps don't add up: a delta of
    // 40 at part 0.25 stands 10 from the start.
    const Vector3 start = targetControl->RelativePosition();
    co_await Over(duration, [&](float part) { targetControl->SetRelativePosition(start + delta * part); });
}
