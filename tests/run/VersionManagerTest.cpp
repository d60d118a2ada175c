/*
 * Expects the displayed version text to end with "(1)".
 */
#include "run/VersionManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

TEST(VersionManagerTest, NamesTheBuild) { EXPECT_TRUE(VersionManager::DisplayVersionNumber().ends_with("(1)")); }
