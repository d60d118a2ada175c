#include "actors/HealthHaver.h"
#include "bosses/brothers/BroController.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

// The first brother's death enrages the second one, whose death ends it.
class BulletBroDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override { healthHaver()->OnDeath.Add<&BulletBroDeathController::OnDeath>(this); }

private:
    void OnDeath(Vector2) {
        if (BroController* other = BroController::GetOtherBro(gameObject()))
            other->Enrage();
        else
            GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS, true);
    }
};
CLASS(BulletBroDeathController, OrvikBehaviour);
