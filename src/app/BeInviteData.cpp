/*
 * Gives BeInviteData its class entry, with Object as the base.
 */
#include "app/BeInviteData.h"

CLASS(BeInviteData, Object);
