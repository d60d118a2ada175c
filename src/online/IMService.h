#pragma once
#include "app/SingletonBase.h"

// Texts and invitations from player to player.
class IMService : public SingletonBase<IMService> {
public:
    void IMLogin();
};
