#pragma once

class OrvikBehaviour;

// What stays of a boss is a thing of the room: it stops feet and shots, paths lead around it, and whoever stands in it
// as it becomes so can leave.
void BecomeRemains(OrvikBehaviour& boss);
