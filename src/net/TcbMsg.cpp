#include "net/TcbMsg.h"

CLASS(TcbMsg, Component);

void TcbMsg::SendUnlockMonsterNum() { NotBuiltYet(); }
