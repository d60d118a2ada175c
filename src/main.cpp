/*
 * Hands the command line to Program::Run and returns its result as the exit code.
 */
#include "engine/platform/Program.h"

int main(int argumentCount, char** arguments) { return Program::Run(argumentCount, arguments); }
