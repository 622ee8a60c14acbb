#if _WIN32
#include <gtest/gtest.h>
#include <string>
#include <windows.h>

namespace
{
/** Gives every run of the tests a registry and a desktop of its own. Runs side by side would change
    each other's preferences, and close each other's menus by taking the focus. */
struct WindowsSession : testing::Environment
{
    void SetUp() override
    {
        HKEY key;
        ASSERT_EQ (RegCreateKeyA (HKEY_CURRENT_USER, getKeyName().c_str(), &key), ERROR_SUCCESS);
        ASSERT_EQ (RegOverridePredefKey (HKEY_CURRENT_USER, key), ERROR_SUCCESS);
        RegCloseKey (key);

        const auto desktop =
            CreateDesktopA (name.c_str(), nullptr, nullptr, 0, GENERIC_ALL, nullptr);
        ASSERT_TRUE (SetThreadDesktop (desktop));
    }

    void TearDown() override
    {
        RegOverridePredefKey (HKEY_CURRENT_USER, nullptr);
        RegDeleteTreeA (HKEY_CURRENT_USER, getKeyName().c_str());
    }

    std::string getKeyName() const { return "Software\\" + name; }

    const std::string name = "TremloxTests" + std::to_string (GetCurrentProcessId());
};

[[maybe_unused]] const auto* const sessionOfRun =
    testing::AddGlobalTestEnvironment (new WindowsSession);
} // namespace
#endif
