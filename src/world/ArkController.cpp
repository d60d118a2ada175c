/*
 * Ties the ark to the events that peers send each other. Opening goes to all peers in two steps, a
 * try and a success, each with its own event and method. The choice about the past goes to the
 * others only, while entering it is asked of the host, who loads the level. The events are static
 * objects, so they exist without an ark in the scene.
 */
#include "world/ArkController.h"

#include "input/InputFunctionInteractKeyType.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"
#include "ui/ClockhairController.h"

CLASS(ArkController, OrvikBehaviour);

// Those to all come back to the one who tells them.
static const WorldEvent<bool> s_tryOpen("TryOpenArkChest", EventPath::ToAll, &ArkController::TryOpenChest,
                                        Hearers::All);
static const WorldEvent<bool> s_open("OpenArkChestSuc", EventPath::ToAll, &ArkController::OpenChestSuc, Hearers::All);
static const WorldEvent<bool> s_pastSetting("CoopPastSetting", EventPath::ToOthers, &ArkController::CoopPastSetting);
// Carries no value: the request itself is all the host needs.
static const WorldEvent<> s_enterPast("EnterCoopPast", EventPath::ToHost,
                                      [] { GameManager::Instance()->LoadCustomLevel("fs_coop"); });
static const WorldEvent<Vector3> s_clockhair("SyncClockHairPosition", EventPath::ToOthers, [](Vector3 position) {
    // A peer without a clockhair at this moment ignores the position.
    if (auto* clockhair = FindFirst<ClockhairController>(true)) clockhair->transform()->SetPosition(position);
});

void ArkController::TryOpenChest(bool isHostPlayer) { NotBuiltYet(); }
void ArkController::OpenChestSuc(bool isHostPlayerOpenChest) { NotBuiltYet(); }
void ArkController::CoopPastSetting(bool enterCoopPast) { NotBuiltYet(); }
float ArkController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void ArkController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void ArkController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void ArkController::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType ArkController::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }
