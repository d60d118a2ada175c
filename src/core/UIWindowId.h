/*
 * Gives each window of the interface a fixed number, from 0 to 37 without a gap.
 */
#pragma once
#include "engine/core/Enum.h"

/* The numbers are written out, so that moving a name doesn't change its value. One put in between
   with a number already taken would be equal to another window; 38 is the next that is free. */
ENUM(UIWindowId, Waiting = 0, ConnectConfirm = 1, CommonConfirm = 2, CommonFlyText = 3, God = 4, LoginMenu = 5,
     ModeSelect = 6, ContinueConfirm = 7, Lobby = 8, Main = 9, Battle = 10, WeaponSwitch = 11, Bag = 12,
     WeekChallenge = 13, StoryRoomList = 14, StoryRoomInfo = 15, WeekRoomInfo = 16, Setting = 17, Shop = 18,
     JoinRoom = 19, Wardrobe = 20, MouseFight = 21, PlayerInfoShow = 22, MyFriend = 23, GameInputModeSelect = 24,
     AwardShow = 25, SearchPlayer = 26, LanguageSetting = 27, TempPausePanel = 28, ShowTipsPanel = 29,
     SkipAniPanel = 30, SetselectBtnPanel = 31, CloudSavePanel = 32, WaitHostPanel = 33, FriendRequestsWindow = 34,
     PrivacyPanel = 35, Tutorial = 36, Account = 37);
