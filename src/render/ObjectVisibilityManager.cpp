/*
 * Defines the methods of ObjectVisibilityManager, each a single call to NotBuiltYet(). The
 * header's defaults differ: a caller who leaves out allowEngagement passes false to Initialize but
 * true to ChangeToVisibility.
 */
#include "render/ObjectVisibilityManager.h"

CLASS(ObjectVisibilityManager, OrvikBehaviour, SuppressPlayerEnteredRoom);

void ObjectVisibilityManager::Initialize(RoomHandler* room, bool allowEngagement) { NotBuiltYet(); }
void ObjectVisibilityManager::ChangeToVisibility(RoomHandlerVisibilityStatus status, bool allowEngagement) {
    NotBuiltYet();
}
void ObjectVisibilityManager::ResetRenderersList() { NotBuiltYet(); }
void ObjectVisibilityManager::AddIgnoredRenderer(Renderer* renderer) { NotBuiltYet(); }
void ObjectVisibilityManager::RemoveIgnoredRenderer(Renderer* renderer) { NotBuiltYet(); }
