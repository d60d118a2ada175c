#include "ai/AttackSign.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/AudioRecord.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

namespace {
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

TEST(AttackSignTest, IsHeardWhateverComes) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager::AttemptSoundEngineInitialization();
    for (const char* boss : {"Enemies/ZiridirsRival", "Enemies/ZozeZedira", "Enemies/Dize"}) {
        const AIActor* actor = AIActor::Spawn(OrvikResources::Load(boss)->GetComponent<AIActor>(), Vector2(8, 5),
                                              GameManager::Instance()->Dungeon()->data->Entrance);
        for (AttackKind kind : {AttackKind::Volley, AttackKind::Blow, AttackKind::Rush, AttackKind::Call}) {
            RunFrames(15);
            AttackSign::Sound(*actor, kind);
            RunFrames();
            const auto posts = AudioRecord::LastFrame();
            EXPECT_EQ(std::ranges::count_if(posts,
                                            [](const PostedSound& post) {
                                                return post.event.starts_with("Play_BOSS_tell_") && !post.clip.empty();
                                            }),
                      2)
                << boss << ", " << ToText(kind);
        }
    }
}
