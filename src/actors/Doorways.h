#pragma once

class AIActor;

// Whether he stands in a doorway, or beyond it, and not in his own room.
bool HasRunOut(const AIActor& enemy);
