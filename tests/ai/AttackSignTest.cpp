/*
 * Checks the signs that bosses give before they attack: the kind that an attack counts as, the
 * clip that is played for it, and its pitch. The first two tests read prefabs, the second one also
 * posting sound events on bare speakers. The last one spawns bosses in the test level and reads
 * the pitch from their own emitters.
 */
#include "ai/AttackSign.h"

#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/audio/AudioRecord.h"
#include "run/EnemyDatabase.h"
#include "run/EnemyDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

namespace {
// Looks only into groups that stand directly in the speculator's list, and takes the first item
// with that nickname. An unknown name gives None, which no case expects, so a renamed attack fails
// the test.
AttackKind KindOf(const char* boss, std::string_view attack) {
    const auto* speculator = OrvikResources::Load(boss)->GetComponent<BehaviorSpeculator>();
    for (const Ref<AttackBehaviorBase>& behavior : speculator->AttackBehaviors)
        if (const auto* group = As<AttackBehaviorGroup>(behavior.Get()))
            for (const AttackBehaviorGroup::AttackGroupItem* item : group->AttackBehaviors)
                if (item->NickName == attack) return item->KindOfAttack();
    return AttackKind::None;
}
}  // namespace

TEST(AttackSignTest, TellsWhatComes) {
    // The nickname alone doesn't settle the kind: "slam" is a Blow for two of these bosses and a
    // Rush for BossDoorMimic.
    struct {
        const char* boss;
        const char* attack;
        AttackKind kind;
    } cases[] = {
        {"Enemies/ZiridirsRival", "magic", AttackKind::Volley},
        {"Enemies/ZiridirsRival", "slam", AttackKind::Blow},
        {"Enemies/ZiridirsRival", "charge", AttackKind::Rush},
        {"Enemies/DorezAzuvuvUzava", "pound", AttackKind::Blow},
        {"Enemies/DorezAzuvuvUzava", "roll", AttackKind::Rush},
        {"Enemies/BossDoorMimic", "slam", AttackKind::Rush},
        {"Enemies/ZivuvezIvov", "leap", AttackKind::Rush},
        {"Enemies/Vazer", "slam", AttackKind::Blow},
        {"Enemies/Virere", "move", AttackKind::Rush},
        {"Enemies/ZozeZedira", "shells", AttackKind::Call},
        {"Enemies/BossFinalConvict", "waiters", AttackKind::Call},
    };
    for (const auto& [boss, attack, kind] : cases) EXPECT_EQ(KindOf(boss, attack), kind) << boss << ", " << attack;
}

// Each is known by what he is made of, which is never left to chance.
TEST(AttackSignTest, EveryBossWarnsAndRoarsWithWhatHeIsMadeOf) {
    GameManager::AttemptSoundEngineInitialization();
    std::set<std::string> materials;
    for (EnemyDatabaseEntry* entry : EnemyDatabase::Instance()->Entries) {
        const auto* boss = entry->GetPrefab<AIActor>();
        // Entries without a prefab or without health are passed over.
        const auto* health = boss ? boss->GetComponent<HealthHaver>() : nullptr;
        if (health && health->IsBoss()) {
            EXPECT_NE(boss->EnemySwitchState, "") << boss->Name();
            materials.insert(boss->EnemySwitchState);
        }
    }
    EXPECT_GE(materials.size(), 10u);
    // Each call takes a new speaker, so that no switch is left over from the call before. The
    // clip's name is cut at its last underscore, so "roar_02" and "roar_03" would both give
    // "roar". Without a post the result is empty.
    const auto soundOf = [](const std::string& event, const std::string& material) {
        GameObject* speaker = GameObject::Create("Speaker");
        if (!material.empty()) Audio::SetSwitch("CHR_Enemy", material, speaker);
        Audio::Post(event, speaker);
        RunFrames();
        const auto posts = AudioRecord::LastFrame();
        const std::string clip = posts.empty() ? "" : posts.back().clip;
        RunFrames(10);
        return clip.substr(0, clip.rfind('_'));
    };
    for (const char* event : {"Play_BOSS_tell_volley_01", "Play_BOSS_tell_blow_01", "Play_BOSS_tell_rush_01",
                              "Play_BOSS_tell_call_01", "Play_BOSS_roar_01"}) {
        // The clip without a switch is the one that Wax must share and the others must not. Were
        // it empty, each name would start with it, and the other materials would fail.
        const std::string usual = soundOf(event, "");
        for (const std::string& material : materials)
            EXPECT_EQ(soundOf(event, material).starts_with(usual), material == "Wax") << event << ", " << material;
    }
}

TEST(AttackSignTest, LargeBossesWarnLower) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    const auto pitchOf = [](const char* name) {
        const AIActor* boss = AIActor::Spawn(OrvikResources::Load(name)->GetComponent<AIActor>(), Vector2(8, 5),
                                             GameManager::Instance()->Dungeon()->data->Entrance);
        RunFrames(5);
        // The sound has to come first, because the pitch is read from the emitter afterwards.
        AttackSign::Sound(*boss, AttackKind::Volley);
        return boss->GetComponent<AudioEmitter>()->Pitch;
    };
    EXPECT_LT(pitchOf("Enemies/ZozeZedira"), pitchOf("Enemies/ZiridirsRival"));
}
