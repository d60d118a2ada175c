/*
 * Registers the build's data as an asset with its versionCode.
 */
#include "run/BuildSOdata.h"

CLASS(BuildSOdata, Asset, versionCode);
