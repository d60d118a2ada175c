#include "guikit/qvComponentMemberInfo.h"

RECORD(qvComponentMemberInfo, Component, MemberName);
