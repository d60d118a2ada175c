#include "text/PlayerCommentInteractable.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

TEST(PlayerCommentInteractableTest, ThePlayerSaysAllAlsoWhenTheRoomIsOutOfSight) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    auto* portrait = GameObject::Create("Portrait")->AddComponent<PlayerCommentInteractable>();
    portrait->usesOverrideInteractionRegion = true;
    CommentModule line{.stringKey = "#PORTRAIT_FALLEN", .duration = 0.5f, .delay = 0.5f};
    portrait->comments = {line, line};
    portrait->Interact(hero);
    EXPECT_EQ(portrait->GetDistanceToPoint({}), 1000) << "not while he speaks";
    portrait->gameObject()->SetActive(false);
    RunFrames(70);
    portrait->gameObject()->SetActive(true);
    EXPECT_EQ(portrait->GetDistanceToPoint({}), 0);
}
