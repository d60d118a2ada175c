#pragma once

// Of several pads, whoever joins somebody with the keyboard may pick up any: his is the first one that is pressed.
namespace PadOfSecond {
void Await();
}
