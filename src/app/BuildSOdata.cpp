/*
 * Gives BuildSOdata its class entry as an Asset, listing versionCode.
 */
#include "app/BuildSOdata.h"

CLASS(BuildSOdata, Asset, versionCode);
