/*
 * Holds what challenges share: the test for which ones go together, the copying of a template and
 * the burst that removes an icon. The manager asks GoesWith of a template, adds the result of
 * MakeCopy to the fight, and calls ShatterIcon on that copy at the end.
 */
#include "modes/ChallengeModifier.h"

#include "guikit/qvAnimationClip.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(ChallengeModifier, Component, DisplayName, AlternateLanguageDisplayName, AtlasSpriteName, ValidInBossChambers,
      MutuallyExclusive);

bool ChallengeModifier::GoesWith(const std::vector<Ref<ChallengeModifier>>& active) const {
    return std::ranges::none_of(active, [this](const Ref<ChallengeModifier>& other) {
        // The lists of the active ones are searched for this very object, so it must be called on
        // the template, not on a copy.
        return other->DisplayName == DisplayName ||
               std::ranges::find(other->MutuallyExclusive, this, [](const auto& it) { return it.Get(); }) !=
                   other->MutuallyExclusive.end();
    });
}

ChallengeModifier* ChallengeModifier::MakeCopy() const {
    return GameObject::Instantiate(gameObject())->GetComponent<ChallengeModifier>();
}

void ChallengeModifier::ShatterIcon(qvAnimationClip* clip) {
    if (IconShattered || !IconSprite) return;
    // The icon lives on for 0.2 seconds, and a second call in that time must not start another
    // burst.
    IconShattered = true;
    constexpr float kSeconds = 0.2f;
    auto* burst = IconSprite->gameObject()->AddComponent<qvSpriteAnimation>();
    burst->memberInfo = {IconSprite, "SpriteName"};
    burst->SetClip(clip);
    burst->SetLength(kSeconds);
    burst->SetLoopType(qvTweenLoopType::Once);
    burst->Play();
    if (IconLabel) IconLabel->gameObject()->Destroy(kSeconds);
    IconSprite->gameObject()->Destroy(kSeconds);
}

std::vector<Ref<PlayerController>> ChallengeModifier::OwnPlayers() {
    const std::vector<PlayerController*> players = PlayersHere();
    return {players.begin(), players.end()};
}
