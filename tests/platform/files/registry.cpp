#include "folder.h"

#include <winreg.h>

class Registry : public InFolder {
protected:
    ~Registry() override { RegCloseKey(key); }

    // Each time anew, as after another start.
    void Open(const char* name = "SOFTWARE\\House\\Recent Files")
    {
        RegCloseKey(key);
        EXPECT_EQ(RegCreateKeyExA(HKEY_CURRENT_USER, name, 0, nullptr, 0, 0, nullptr, &key, nullptr),
            ERROR_SUCCESS);
    }

    LONG Set(const char* name, const std::string& text)
    {
        return RegSetValueExA(
            key, name, 0, REG_SZ, reinterpret_cast<const BYTE*>(text.c_str()), DWORD(text.size() + 1));
    }

    std::string Text(const char* name, DWORD room = 1000)
    {
        std::string text(room, 'x');
        const LONG result
            = RegQueryValueExA(key, name, nullptr, nullptr, reinterpret_cast<BYTE*>(text.data()), &room);
        return result == ERROR_SUCCESS ? text.substr(0, room - 1) : "error " + std::to_string(result);
    }

    HKEY key = nullptr;
};

TEST_F(Registry, TextsComeBackAsTheyWere)
{
    const std::string long_(700, 'l');
    for (const std::string& text :
        { std::string("C:\\a b\\\xFC=[1];.lpn"), std::string(" \"quoted\" "), std::string(), long_ }) {
        Open();
        EXPECT_EQ(Set("File1", text), ERROR_SUCCESS);
        Open();
        EXPECT_EQ(Text("file1"), text);
        Open("SOFTWARE\\House");
        EXPECT_EQ(Text("File1"), "error 2") << "another key's";
    }
    Open();
    EXPECT_EQ(Text("File1", 700), "error 234") << "there is no room for the NUL";
    EXPECT_EQ(Set("File1", "two\nlines"), ERROR_INVALID_PARAMETER);
    EXPECT_EQ(Set("[File]", "x"), ERROR_INVALID_PARAMETER);
    EXPECT_EQ(Text("File1"), long_);
    EXPECT_EQ(RegDeleteValueA(key, "File1"), ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteValueA(key, "File1"), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(Text("File1"), "error 2");
}
