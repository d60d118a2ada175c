/*
 * Lists the fields of a save's description for the JSON code.
 */
#include "online/CloudSaveInfo.h"

RECORD(CloudSaveInfo, saveTime, metaCurrencyNum, gameTime, passNum);
