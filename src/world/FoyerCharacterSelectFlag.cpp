/*
 * Keeps a character of the hub in step with who is being played. Selection and co-op callbacks
 * hide a figure that is in use and bring it back when it is free, while EachFrame alone decides
 * about the co-op character from the current players. They share m_active, which ToggleSelf sets
 * together with body, picture, talk and outline. The overhead panel has a life of its own and is
 * destroyed when the figure is hidden through SetActiveNPC or disabled. On start the hero's
 * equipment is reported as encountered.
 */
#include "world/FoyerCharacterSelectFlag.h"

#include "combat/guns/Gun.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvControl.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"
#include "text/actions/KnownActions.h"
#include "world/CharacterSelectIdleDoer.h"
#include "world/OverheadPanel.h"

CLASS(FoyerCharacterSelectFlag, OrvikBehaviour, OverheadElement, CharacterPrefabPath, IsCoopCharacter, IsZodov,
      IsZoruvezade, prerequisites);

bool FoyerCharacterSelectFlag::PrerequisitesFulfilled() const {
    return DungeonPrerequisite::CheckConditionsFulfilled(prerequisites);
}

// A hidden figure can't be chosen, even a free one. The exact price is enough: at a price of 5, a
// balance of 5 passes and 4 doesn't.
bool FoyerCharacterSelectFlag::CanBeSelected() const {
    const float currency = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY);
    return m_active && (Price() == 0 || currency >= static_cast<float>(Price()));
}

// The extra bar applies to the primary player in local co-op and to nobody else. The player must
// not be null once the other conditions hold, since he is asked directly.
bool FoyerCharacterSelectFlag::CanBeSelectedBy(const PlayerController* player) const {
    return CanBeSelected() && !(IsCoopCharacter && GameManager::IsLocalCoop() && player->IsPrimaryPlayer());
}

// --- Whether it stands there ---

void FoyerCharacterSelectFlag::ToggleSelf(bool activate) {
    // The callbacks and EachFrame compare against this flag, so it has to change together with the
    // parts below.
    m_active = activate;
    if (specRigidbody()) specRigidbody()->SetEnabled(activate);
    if (auto* picture = GetComponent<Renderer>()) picture->SetEnabled(activate);
    if (auto* talk = GetComponent<TalkDoerLite>()) {
        talk->SetIsInteractable(activate);
        talk->SetShowOutlines(activate);
        SetNpcVisibility::SetVisible(talk, activate);
    }
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), activate);
    // The companion is a child object, so the switches above don't reach it.
    if (Transform* dog = transform()->Find("Doggy")) dog->gameObject()->SetActive(activate);
}

// ToggleSelf leaves the overhead panel alone, so hiding has to clear it here. Showing doesn't
// create one.
void FoyerCharacterSelectFlag::SetActiveNPC(bool isActive) {
    ToggleSelf(isActive);
    if (!isActive) ClearOverheadElement();
}

// The order matters: ToggleSelf switches the body and the outlines on, and only then can the
// outline be removed and the overlaps be registered.
void FoyerCharacterSelectFlag::Return() {
    ToggleSelf(true);
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    // Nobody who stands in its place is pushed aside.
    if (specRigidbody()) PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    // ToggleSelf doesn't touch the idling, so it is switched on separately.
    if (auto* idle = GetComponent<CharacterSelectIdleDoer>()) idle->SetEnabled(true);
}

// Zero means free. If both flags are set, IsZodov decides.
int FoyerCharacterSelectFlag::Price() const {
    return IsZodov ? GameManager::ZODOV_META_COST : IsZoruvezade ? GameManager::ZORUVEZADE_META_COST : 0;
}

// The balance isn't checked here, so CanBeSelected has to be asked first. The price goes in as a
// negative change, and a free figure registers none.
void FoyerCharacterSelectFlag::TakePrice() const {
    if (Price() > 0)
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::META_CURRENCY, static_cast<float>(-Price()));
}

// Searches the figures on each call and needs the exact path. If two share a path, the first one
// found is returned.
FoyerCharacterSelectFlag* FoyerCharacterSelectFlag::Of(const std::string& heroPath) {
    for (FoyerCharacterSelectFlag* figure : FindAll<FoyerCharacterSelectFlag>())
        if (figure->CharacterPrefabPath == heroPath) return figure;
    return nullptr;
}

// The path may be just a part of the player's name, so a name with something added, such as
// "PlayerX(Clone)" for "PlayerX", still matches. Null is played by nobody.
bool FoyerCharacterSelectFlag::IsPlayedBy(const PlayerController* player) const {
    return player && player->Name().find(CharacterPrefabPath) != std::string::npos;
}

// On one device the partner is the other player object. Online the player passed in plays no part,
// and the net manager is asked about remote players instead. With neither kind of partner the
// answer is false.
bool FoyerCharacterSelectFlag::IsPlayedByPartnerOf(const PlayerController* player) const {
    if (GameManager::IsLocalCoop()) return player && IsPlayedBy(GameManager::Instance()->GetOtherPlayer(player));
    const NetProcessMgr* net = GameNetPortal::IsMultiplayerMode() ? GameNetPortal::Instance()->NetProcessMgr : nullptr;
    return net && net->IsUsedByRemotePlayer(CharacterPrefabPath);
}

// A figure that already stands there is left alone, so Return doesn't run again for it on each
// choice.
void FoyerCharacterSelectFlag::OnSelectedCharacterCallback(PlayerController* newCharacter) {
    if (IsPlayedBy(newCharacter) || IsPlayedByPartnerOf(newCharacter))
        SetActiveNPC(false);
    else if (!m_active)
        Return();
}

// Who has left was one of them.
void FoyerCharacterSelectFlag::OnCoopChangedCallback() {
    // Once local co-op is over, a hidden figure returns unless the primary player is using it.
    // While co-op is on, just the co-op character is hidden and the others stay as they are.
    if (!GameManager::IsLocalCoop() && !m_active && !IsPlayedBy(GameManager::Instance()->PrimaryPlayer()))
        Return();
    else if (GameManager::IsLocalCoop() && IsCoopCharacter)
        SetActiveNPC(false);
}

// The second player's character waits while there may be one, and while he is somebody else.
void FoyerCharacterSelectFlag::EachFrame() {
    if (!IsCoopCharacter) return;
    // A missing player counts as no cultist, so an empty slot doesn't keep the figure away.
    auto isCultist = [](const PlayerController* player) {
        return player && player->characterIdentity == PlayableCharacters::CoopCultist;
    };
    GameManager* game = GameManager::Instance();
    const DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    const bool isForTwo = dataCenter && dataCenter->NetGameMode() == NetGameModeEnum::DoubleStory;
    // Online the game mode is enough, but on one device the second player must exist already. In
    // both cases neither player may be the cultist yet.
    const bool isWanted = (isForTwo || (GameManager::IsLocalCoop() && game->SecondaryPlayer())) &&
                          !isCultist(game->PrimaryPlayer()) && !isCultist(game->SecondaryPlayer());
    // Toggling on a change alone spares the components a switch in every frame.
    if (isWanted != m_active) ToggleSelf(isWanted);
}

// --- The panel over its head ---

void FoyerCharacterSelectFlag::CreateOverheadElement() {
    // Call this with no panel up: it replaces the stored one without destroying it.
    // SetActiveOverheadUI checks for that first.
    constexpr float kHeight = 1.625f;
    if (OverheadElement) m_extantOverheadUIElement = AddOverheadPanel(OverheadElement, transform(), kHeight);
}

// Forgetting the panel after destroying it makes a second call harmless, as when a figure is
// hidden first and disabled later.
void FoyerCharacterSelectFlag::ClearOverheadElement() {
    if (m_extantOverheadUIElement) m_extantOverheadUIElement->gameObject()->Destroy();
    m_extantOverheadUIElement = nullptr;
}

void FoyerCharacterSelectFlag::SetActiveOverheadUI(bool isActive) {
    if (!isActive)
        ClearOverheadElement();
    else if (!m_extantOverheadUIElement)
        CreateOverheadElement();
}

// This keeps the panel and just shows or hides it, unlike SetActiveOverheadUI, which destroys and
// creates it.
void FoyerCharacterSelectFlag::ToggleOverheadElementVisibility(bool value) {
    if (m_extantOverheadUIElement) m_extantOverheadUIElement->SetIsVisible(value);
}

void FoyerCharacterSelectFlag::WhenDisabled() { ClearOverheadElement(); }

// --- What it brings along is known from now on ---

void FoyerCharacterSelectFlag::WhenStarted() { EnsureStartingEquipmentEncountered(); }

// An id that yields no pickup of this Kind, or one without a tracker, is passed over without
// stopping the rest.
template <class Kind>
static void NoteEncounters(const std::vector<int>& ids) {
    for (int id : ids) {
        auto* pickup = As<Kind>(PickupObjectDatabase::GetById(id));
        if (pickup && pickup->encounterTrackable())
            GameStatsManager::Instance()->HandleEncounteredObjectRaw(pickup->encounterTrackable()->EncounterGuid());
    }
}

// The equipment is read from the loaded prefab itself, so no player is created for it. A figure
// whose prerequisites aren't met reports nothing, which keeps its equipment unknown.
void FoyerCharacterSelectFlag::EnsureStartingEquipmentEncountered() const {
    if (!PrerequisitesFulfilled() || CharacterPrefabPath.empty()) return;
    const GameObject* original = OrvikResources::Load(CharacterPrefabPath);
    const auto* player = original ? original->GetComponent<PlayerController>() : nullptr;
    if (!player) return;
    NoteEncounters<Gun>(player->startingGunIds);
    NoteEncounters<PlayerItem>(player->startingActiveItemIds);
    NoteEncounters<PassiveItem>(player->startingPassiveItemIds);
}
