#pragma once
#include "engine/core/Enum.h"

// What a floor is like. Its record names those that it has; whatever goes by them asks for no particular floor.
FLAGS(FloorTrait,
      // The course of a run
      Won = 1,               // who beats its boss has won, and may stop here
      LastBoss = 2,          // only one boss ends it, and with it the run
      NoBossReward = 4,      // its boss leaves nothing behind
      Secret = 8,            // teleporters that go astray lead here from the floor above
      Maintenance = 16,      // the lift breaks down between two floors, where somebody works
      Television = 32,       // the robot's television is thrown away here
      Blacksmith = 64,       // has his workshop here
      Trapdoor = 128,        // to the rat, under some piece of floor
      Portal = 256,          // to the hero from nowhere
      BottomlessShop = 512,  // whoever sells enough to the pit there opens the way to the office
      SynergyChest = 1024,   // beside each boss's reward

      // What is in its rooms
      Carts = 2048,           // enemies ride them too; the rails lead over pits on posts
      PoisonousFloor = 4096,  // where the floor hurts, it poisons
      Lava = 8192,            // where it hurts, it burns; embers rise from its pits
      SmokingPits = 16384,    // all of its pits
      PressingFloor = 32768,  // gives way under each step
      Bridges = 65536,        // over the features of rooms
      Maze = 131072,          // of rooms alike, which nobody leaves but on foot

      // How it is built
      Dark = 262144,          // fewer lamps
      LowLamps = 524288,      // nothing fits below them
      Carpets = 1048576,      // of two sizes in a room
      WoodenWalls = 2097152,  // they go on around corners
      LongWays = 4194304,     // between rooms that close a ring
      Offices = 8388608,      // side by side, each with walls of its own, and doors that open from one side
      Facades = 16777216,     // rooms look like houses from outside
      Grass = 33554432);      // where the floor would hurt, and on the tops of walls
