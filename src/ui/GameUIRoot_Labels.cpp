#include "core/OrvikTime.h"
#include "core/StaticReferenceManager.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvVectorExtensions.h"
#include "input/CameraController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/BossKillCam.h"
#include "ui/DefaultLabelController.h"
#include "ui/GameUIRoot.h"
#include "ui/IntToStringSansGarbage.h"

// --- Damage numbers ---

Vector3 GameUIRoot::OverWorld(Vector3 point) {
    Vector3 place = qvFollowObject::ConvertWorldSpaces(point, GameManager::Instance()->MainCameraController()->Camera(),
                                                       Manager()->RenderCamera());
    return {place.x, place.y, 0};
}

void GameUIRoot::DoDamageNumber(Vector3 worldPosition, float heightOffGround, int damage) {
    if (m_inactiveDamageLabels.empty()) {
        GameObject* copy = GameObject::Instantiate(OrvikResources::Load("DamagePopupLabel"), transform());
        m_inactiveDamageLabels.push_back(copy->GetComponent<qvLabel>());
    }
    Ref<qvLabel> label = m_inactiveDamageLabels.front();
    m_inactiveDamageLabels.erase(m_inactiveDamageLabels.begin());
    label->gameObject()->SetActive(true);
    label->SetText(IntToStringSansGarbage::GetStringForInt(damage));
    label->SetColor(Color::Red());
    label->SetOpacity(1);
    label->transform()->SetPosition(QuantizeFloor(OverWorld(worldPosition), GridStep(label)));
    label->StartRoutine(HandleDamageNumberCR(worldPosition, worldPosition.y - heightOffGround, label));
}

// It jumps up, bounces off the floor and fades away.
Routine GameUIRoot::HandleDamageNumberCR(Vector3 position, float floor, Ref<qvLabel> label) {
    constexpr float kDuration = 1.5f, kGravity = -50, kBounce = 0.5f;
    Vector3 velocity(Mathf::Lerp(-8, 8, Random::Value()), Random::Range(15.0f, 25.0f));
    for (float elapsed = 0; elapsed < kDuration && !GameManager::Instance()->IsPaused();) {
        const float delta = OrvikTime::DeltaTime();
        elapsed += delta;
        velocity.y += kGravity * delta;
        position += velocity * delta;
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
    m_defaultLabelsHidden.SetOverride(reason, !visible);
    for (const DefaultLabelController* label : m_defaultLabels)
        if (label && label->panel) label->panel->SetIsVisible(!m_defaultLabelsHidden.Value());
}

// --- The end of a boss ---

void GameUIRoot::TriggerBossKillCam(Projectile* killerProjectile, SpeculativeRigidbody* bossSRB) {
    if (m_bossKillCamActive) return;
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    if (GameManager::Instance()->InTutorial) return;
    m_bossKillCamActive = true;
    gameObject()->AddComponent<BossKillCam>()->TriggerSequence(killerProjectile, bossSRB);
}
