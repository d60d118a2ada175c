/*
 * Puts further actors' animators into the list that a boss intro passes to StartIntro. One class
 * adds those of the toadies it finds and of the sceptres they still hold. The other adds the
 * active enemies of the boss's room, turns them to -90 degrees, and keeps them in a list so that
 * OnCleanup can set their facing lock once more.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/king/ZivudaZivaToadieController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "render/spkSpriteAnimator.h"

// The king's attendants and their sceptres move along with him.
class ZivudaZivaIntroDoer : public SpecificIntroDoer {
public:
    void StartIntro(Animators& animators) override {
        for (ZivudaZivaToadieController* toadie : FindAll<ZivudaZivaToadieController>()) {
            animators.emplace_back(toadie->spriteAnimator());
            if (toadie->scepterAnimator) animators.push_back(toadie->scepterAnimator);
        }
    }
};
CLASS(ZivudaZivaIntroDoer, SpecificIntroDoer);

// The rival's knights look at the players, and go on to do so in the fight.
class ZiridirsRivalIntroDoer : public SpecificIntroDoer {
public:
    void StartIntro(Animators& animators) override {
        constexpr float kDown = -90;
        for (AIActor* enemy : aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            // The room's list can hold the boss himself, who must not be turned and locked with
            // his knights.
            if (!enemy || enemy == aiActor()) continue;
            animators.emplace_back(enemy->spriteAnimator());
            enemy->aiAnimator()->LockFacingDirection = true;
            enemy->aiAnimator()->SetFacingDirection(kDown);
            m_knights.emplace_back(enemy);
        }
    }

    void OnCleanup() override {
        for (AIActor* knight : m_knights)
            if (knight) knight->aiAnimator()->LockFacingDirection = true;
    }

private:
    // Filled in StartIntro and read in OnCleanup; the entries are tested there, since a knight may
    // be gone by then.
    std::vector<Ref<AIActor>> m_knights;
};
CLASS(ZiridirsRivalIntroDoer, SpecificIntroDoer);
