#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/input/InputScript.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

// Plays one pattern after the other at a player whom nothing hurts. Input scripts wait for their names.
class PatternShow : public OrvikBehaviour {
public:
    std::vector<std::string> patterns;
    float seconds = 5;  // for each

    void WhenStarted() override { StartRoutine(Show()); }

private:
    Routine Show() {
        co_await Seconds(1);
        GameManager::Instance()->PrimaryPlayer()->healthHaver()->SetIsVulnerable(false, "PatternShow");
        for (const std::string& pattern : patterns) {
            InputScript::NoteState(pattern);
            BulletScriptSource* source = BulletScriptSource::Run(gameObject(), bulletBank(), {pattern});
            co_await Seconds(seconds);
            source->ForceStop();
            StaticReferenceManager::DestroyAllProjectiles();
            co_await Seconds(0.2f);
        }
    }
};
CLASS(PatternShow, OrvikBehaviour, patterns, seconds);
