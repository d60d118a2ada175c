#pragma once

// Says so in the log when messages of the other peer take from this one's player, or from what he has saved.
namespace PlaytestWitness {
void Begin();
}
