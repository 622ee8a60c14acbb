#if _WIN32
#include <gtest/gtest.h>
#include <string>
#include <windows.h>

namespace
{
/** Gives every run of the tests a registry of its own: runs side by side would change each other's
    preferences. */
struct WindowsSession : testing::Environment
{
    void SetUp() override
    {
        HKEY key;
        ASSERT_EQ (RegCreateKeyA (HKEY_CURRENT_USER, getKeyName().c_str(), &key), ERROR_SUCCESS);
        ASSERT_EQ (RegOverridePredefKey (HKEY_CURRENT_USER, key), ERROR_SUCCESS);
        RegCloseKey (key);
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

HWND WINAPI findNoWindow() { return nullptr; }
} // namespace

/** Menus close when another process is in front, as another run may be. In place of the system's
    function, this one lets JUCE see none there. */
extern "C" HWND (WINAPI* __imp_GetForegroundWindow)();
HWND (WINAPI* __imp_GetForegroundWindow)() = findNoWindow;
#endif
