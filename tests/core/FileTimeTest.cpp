/*
 * Checks that write times are finer than a second, so that two changes 50 ms apart differ, and
 * that a file that does not exist yet gives 0.
 */
#include "core/FileTime.h"

#include <gtest/gtest.h>

TEST (FileTime, tellsQuickChangesApart)
{
    const juce::TemporaryFile temporary;
    const auto file = temporary.getFile();
    EXPECT_EQ (lastWriteMilliseconds (file), 0);

    const auto start = juce::Time::currentTimeMillis();
    file.replaceWithText ("a");
    const auto first = lastWriteMilliseconds (file);
    EXPECT_NEAR (double (first), double (start), 1000);

    juce::Thread::sleep (50);
    file.replaceWithText ("b");
    EXPECT_GT (lastWriteMilliseconds (file), first);
}
