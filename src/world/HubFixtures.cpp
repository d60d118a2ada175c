// Things in the hub that change with what the account has reached.
#include "core/OrvikBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/UsualInteractable.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/Foyer.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "text/spkTextMesh.h"
#include "world/shrines/TalkingShrine.h"

// The coat rack and the floor both poll this once a frame and change nothing until it turns false.
static bool IsStarting() { return Foyer::DoIntroSequence || Foyer::DoMainMenu(); }
static bool IsSet(TombrelFlags flag) { return GameStatsManager::Instance()->GetFlag(flag); }

// Stands in the way only while the title is shown.
class FoyerCoatRackController : public OrvikBehaviour {
public:
    void WhenStarted() override { StartRoutine(LeaveAfterTitle()); }

private:
    // If neither the intro nor the menu is up, the loop body is skipped and the rack goes without
    // waiting for a frame.
    Routine LeaveAfterTitle() {
        while (IsStarting()) co_await NextFrame();
        // Set ahead of UpdateZDepth, so that the new depth takes the lowered height into account.
        sprite()->HeightOffGround = -1;
        sprite()->UpdateZDepth();
        specRigidbody()->SetEnabled(false);
        // Comes last, since the routine runs on this very object.
        gameObject()->SetActive(false);
    }
};
CLASS(FoyerCoatRackController, OrvikBehaviour);

// The middle of the hall is mended while the account gets on.
class FoyerFloorController : public Component {
public:
    // These three names go with the three pit names below: TakeForm picks one floor and one pit of
    // the same stage.
    std::string FinalFormSpriteName, IntermediateFormSpriteName, BaseSpriteName;
    Ref<spkSprite> PitSprite;
    std::string FinalPitName, IntermediatePitName, BasePitName;

    void WhenStarted() override { StartRoutine(TakeForm()); }

private:
    Routine TakeForm() {
        // The fourth attempt counts: 3 still show the base form, 4 the intermediate one.
        constexpr float kAttempts = 4;
        while (IsStarting()) co_await NextFrame();
        // Either flag is enough and outranks the attempts, so an account with one flag and 2
        // attempts gets the final form.
        if (IsSet(TombrelFlags::ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED) || IsSet(TombrelFlags::ZORUVEZADE_UNLOCKED))
            Show(FinalFormSpriteName, FinalPitName);
        else if (GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS) >= kAttempts)
            Show(IntermediateFormSpriteName, IntermediatePitName);
        else
            Show(BaseSpriteName, BasePitName);
    }

    // The floor's sprite is on this object, the pit's is referenced, so PitSprite must be
    // assigned. A name that a sprite collection lacks would break the pair.
    void Show(const std::string& floor, const std::string& pit) {
        GetComponent<spkSprite>()->SetSprite(floor);
        PitSprite->SetSprite(pit);
        // Runs after both sprites have changed, so that the bodies are regenerated for the new
        // pictures. Either object may lack a body.
        for (auto* body : {GetComponent<SpeculativeRigidbody>(), PitSprite->GetComponent<SpeculativeRigidbody>()})
            if (body) body->ForceRegenerate();
    }
};
CLASS(FoyerFloorController, Component, FinalFormSpriteName, IntermediateFormSpriteName, BaseSpriteName, PitSprite,
      FinalPitName, IntermediatePitName, BasePitName);

// Its tablet says what is missing of the bullet for yesterday.
class FoyerTimeHeroStatue : public OrvikBehaviour, public UsualInteractable {
public:
    std::string targetDisplayKey;
    // Both the place of the tablet and the handle for it: the box is looked up, cleared and
    // searched for children through this transform.
    Ref<Transform> talkPoint;

    void WhenStarted() override { StartRoutine(Register()); }

    float GetDistanceToPoint(Vector2 point) override {
        // Without a sprite, or while inactive, the statue reports kNowhere, which keeps it from
        // being chosen as the nearest thing.
        return sprite() && gameObject()->IsActive() ? TalkingShrine::SeemingDistance(*specRigidbody(), point)
                                                    : TalkingShrine::kNowhere;
    }
    void OnExitRange(PlayerController* interactor) override {
        UsualInteractable::OnExitRange(interactor);
        TextBoxManager::ClearTextBox(talkPoint);
    }
    InputFunctionInteractKeyType GetInteractKeyType() override { return InputFunctionInteractKeyType::Talk; }

    void Interact(PlayerController*) override {
        // A press while the tablet is up does nothing. Otherwise LowerText would move the same
        // text down once more.
        if (!gameObject()->IsActive() || TextBoxManager::HasTextBox(talkPoint)) return;
        // Has to come before the two calls below, which search for the tablet's meshes and
        // pictures under talkPoint.
        TextBoxManager::ShowStoneTablet(talkPoint->Position(), talkPoint, -1, Text());
        LowerText();
        ColorParts();
    }

private:
    // Joins the interactables that belong to no room, one frame after the start. A statue that is
    // inactive by then stays out, and one already listed isn't added twice.
    Routine Register() {
        co_await NextFrame();
        auto& loose = RoomHandler::unassignedInteractableObjects;
        const InterfaceRef<IPlayerInteractable> self(this);
        if (gameObject()->IsActive() && std::ranges::find(loose, self) == loose.end()) loose.push_back(self);
    }

    std::string Text() const {
        // The long text, a blank line, then the tokens for four parts with spaces between them.
        // The casing is added apart, so no space trails.
        std::string text = StringTableManager::GetLongString(targetDisplayKey) + "\n\n";
        for (const char* part : {"%BTCKTP_PRIMER", "%BTCKTP_POWDER", "%BTCKTP_SLUG"})
            text += StringTableManager::EvaluateReplacementToken(part) + " ";
        return text + StringTableManager::EvaluateReplacementToken("%BTCKTP_CASING");
    }

    void LowerText() const {
        // Both in the mesh's local terms: a text at height 1 ends up at 0.625.
        constexpr float kLineSpacing = -0.25f, kLower = 0.375f;
        for (auto* mesh : talkPoint->gameObject()->GetComponentsInChildren<spkTextMesh>()) {
            mesh->SetLineSpacing(kLineSpacing);
            Transform& place = *mesh->transform();
            place.SetLocalPosition(place.LocalPosition() - Vector3(0, kLower, 0));
            mesh->ForceBuild();
        }
    }

    // Those that the blacksmith has.
    void ColorParts() const {
        // Static, so the property is built from its name only once.
        static const ShaderProperty kSaturation = "_SaturationModifier";
        // Each fragment is sought inside the sprite's name: one that starts with "forged_bullet"
        // and contains "powder" follows BLACKSMITH_ELEMENT2.
        constexpr std::pair<const char*, TombrelFlags> kParts[] = {{"primer", TombrelFlags::BLACKSMITH_ELEMENT1},
                                                                   {"powder", TombrelFlags::BLACKSMITH_ELEMENT2},
                                                                   {"slug", TombrelFlags::BLACKSMITH_ELEMENT3},
                                                                   {"case", TombrelFlags::BLACKSMITH_ELEMENT4}};
        for (auto* picture : talkPoint->gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
            const spkSpriteDefinition* shown = picture->CurrentSprite();
            // Passes over pictures without a sprite and those that belong to the rest of the
            // tablet.
            if (!shown || !shown->name.starts_with("forged_bullet")) continue;
            for (const auto& [part, flag] : kParts)
                if (shown->name.find(part) != std::string::npos)
                    picture->GetComponent<Renderer>()->values.SetFloat(kSaturation, IsSet(flag) ? 1 : 0);
        }
    }
};
CLASS(FoyerTimeHeroStatue, OrvikBehaviour, targetDisplayKey, talkPoint);
