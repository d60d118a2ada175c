/*
 * Registers the fields of both request records, the nested batch included.
 */
#include "net/ReqSaveData.h"

RECORD(ReqSaveData, data, opType);
RECORD(RoleDataRequestInfo, uuid, reqSaveData);
