/*
 * Shows that behaviours on one object share a cache of component lookups. A failed lookup is kept
 * as well, so a component added later stays unseen until the cache is regenerated or the value is
 * set by hand.
 */
#include "core/OrvikBehaviour.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "physics/SpeculativeRigidbody.h"

TEST(OrvikBehaviourTest, SiblingsShareWhatTheyKnow) {
    GameObject* object = GameObject::Create();
    Ref<OrvikBehaviour> first = object->AddComponent<OrvikBehaviour>();
    auto* second = object->AddComponent<OrvikBehaviour>();
    EXPECT_EQ(first->specRigidbody(), nullptr);

    auto* body = object->AddComponent<SpeculativeRigidbody>();
    EXPECT_EQ(second->specRigidbody(), nullptr);  // remembered
    second->RegenerateCache();
    EXPECT_EQ(first->specRigidbody(), body);
    auto* elsewhere = GameObject::Create()->AddComponent<SpeculativeRigidbody>();
    first->SetSpecRigidbody(elsewhere);
    EXPECT_EQ(second->specRigidbody(), elsewhere);

    OrvikCache* cache = second->GetCache();
    // The Ref still allows calls on the destroyed behaviour. It has let go of the cache, while its
    // sibling keeps the same one.
    GameObject::DestroyNow(first.Get());
    EXPECT_EQ(second->GetCache(), cache);
    EXPECT_EQ(first->specRigidbody(), nullptr);
    EXPECT_EQ(first->transform(), nullptr);
    // The error has to be announced before the call that raises it.
    ExpectError("OrvikCache is null");
    EXPECT_EQ(first->aiActor(), nullptr);
}

TEST(OrvikBehaviourTest, PicksItsStateMachineByName) {
    GameObject* object = GameObject::Create();
    auto* behaviour = object->AddComponent<OrvikBehaviour>();
    EXPECT_EQ(behaviour->GetDungeonFSM(), nullptr);
    // The state machines are added only after this and are still found, so the search waits until
    // a getter asks.
    behaviour->RegenerateCache();
    // The lower-case "dungeon" comes before the right name and must be passed over.
    for (const char* name : {"In the Foyer", "dungeon", "In the Dungeon"})
        object->AddComponent<ScriptrailFsm>()->fsmName = name;
    EXPECT_EQ(behaviour->GetDungeonFSM()->fsmName, "In the Dungeon");
    EXPECT_EQ(behaviour->GetFoyerFSM()->fsmName, "In the Foyer");
}
