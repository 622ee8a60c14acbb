#include "upgrade/DocumentUpgrade.h"

#include "StoredDocument.h"

#include <gtest/gtest.h>

TEST (DocumentUpgrade, givesEveryMemberOfTheCurrentVersion)
{
    const auto document = makeFlatDocument();
    ASSERT_TRUE (upgradeDocument (document));
    EXPECT_EQ (document["version"], "75");
    EXPECT_EQ (findFaults (document).joinIntoString ("\n"), "");
}
