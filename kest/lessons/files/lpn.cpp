// The binary form: a signature, the version, then the fields in their order, little-endian.
#include "kest/lessons/files/forms.h"

#include <cstring>

constexpr std::string_view signature = "QXVLPEv1.0";

namespace {

class LpnFields : public LessonFields {
protected:
    using LessonFields::LessonFields;

    virtual void Transfer(void* field, size_t width) = 0;

    // Numbers stored in fewer than 4 bytes are unsigned.
    void Number(const char*, int32_t& value, size_t width) override
    {
        if (isReading)
            value = 0;
        Transfer(&value, width);
    }

    void RealNumber(const char*, double& value) override { Transfer(&value, sizeof value); }

    void Kind(const EventKind*& kind) override
    {
        int32_t code = kind ? int32_t(kind->code) : 0;
        Byte(nullptr, code);
        kind = FindKind(YLPE_EventKind(code));
    }
};

class LpnReader : public LpnFields {
public:
    LpnReader(std::string_view file, const std::string& folder)
        : LpnFields(lpn, true, folder)
        , file(file)
    {
    }

    size_t Position() const override { return position; }
    void Bytes(std::string& bytes, size_t count) override { bytes = Take(count); }

private:
    std::string_view Take(size_t count)
    {
        FailUnless(count <= file.size() - position);
        if (Failed())
            return "";
        position += count;
        return file.substr(position - count, count);
    }

    void Transfer(void* field, size_t width) override { Take(width).copy(static_cast<char*>(field), width); }
    void Skip(size_t width) override { Take(width); }

    void Characters(const char*, std::string& text, size_t width) override
    {
        const std::string_view field = Take(width ? width : Count(nullptr, 0, INT32_MAX));
        text = width ? field.substr(0, field.find('\0')) : field;
    }

    const std::string_view file;
    size_t position = 0;
};

class LpnWriter : public LpnFields {
public:
    LpnWriter(std::string& file, const std::string& folder)
        : LpnFields(lpn, false, folder)
        , file(file)
    {
    }

    size_t Position() const override { return file.size(); }
    void Bytes(std::string& bytes, size_t count) override { file.append(bytes, 0, count); }

    void Patch(size_t position, int32_t value) override
    {
        if (!Failed())
            memcpy(file.data() + position, &value, sizeof value);
    }

private:
    void Transfer(void* field, size_t width) override { file.append(static_cast<char*>(field), width); }
    void Skip(size_t width) override { file.append(width, '\0'); }

    void Characters(const char*, std::string& text, size_t width) override
    {
        if (!width)
            Count(nullptr, text.size(), INT32_MAX);
        file += text;
        Skip(width - std::min(text.size(), width));
    }

    std::string& file;
};

}

std::string ReadLpn(std::string_view file, const std::string& folder, YLPE_Lesson& lesson)
{
    if (!file.starts_with(signature) || file.size() == signature.size())
        return "It is no lesson file";
    LpnReader reader(file, folder);
    reader.Unused(signature.size() + 1);
    reader.version = file[signature.size()];
    if (reader.version > lessonVersion)
        return "It was written by a newer version of the program";
    ListFields(reader, lesson);
    reader.About("the end of the lesson");
    reader.FailUnless(reader.Position() == file.size());
    return reader.error;
}

std::string WriteLpn(std::string& file, const std::string& folder, YLPE_Lesson& lesson)
{
    file = signature;
    file += char(lessonVersion);
    LpnWriter writer(file, folder);
    ListFields(writer, lesson);
    return writer.error;
}
