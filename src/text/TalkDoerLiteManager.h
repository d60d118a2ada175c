#pragma once
#include "core/SingletonBase.h"

enum class NetGameModeEnum : int;

// Tells the characters of the hub that the mode has changed.
class TalkDoerLiteManager : public SingletonBase<TalkDoerLiteManager> {
public:
    void Init();
    void Clear();

private:
    void OnModeChange(NetGameModeEnum mode);
};
