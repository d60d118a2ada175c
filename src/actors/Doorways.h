#pragma once

class AIActor;

// Whether he stands in a doorway, or beyond it, and not in his own room; or in a part of that to which no way leads.
bool HasRunOut(const AIActor& enemy);
