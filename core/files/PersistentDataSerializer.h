#pragma once
#include "engine/object/Inject.h"
#include <random>
#include <string>

namespace velmora {

/// A way to write the JSON text of a data file. The first byte tells them apart.
class ISerializationProvider {
public:
    virtual ~ISerializationProvider() = default;
    virtual std::string Serialize(std::string_view json) = 0;
    virtual bool CheckFormat(std::string_view bytes) const = 0;
    virtual std::string Deserialize(std::string_view bytes) const = 0;
};

class JsonSerializationProvider : public ISerializationProvider {
public:
    std::string Serialize(std::string_view json) override { return std::string(json); }
    bool CheckFormat(std::string_view bytes) const override { return bytes.starts_with('{'); }
    std::string Deserialize(std::string_view bytes) const override { return std::string(bytes); }
};

/// A mark that begins no text, the scrambled text, and its key in four bytes.
class EncryptedSerializationProvider : public ISerializationProvider {
public:
    std::string Serialize(std::string_view json) override;
    bool CheckFormat(std::string_view bytes) const override { return bytes.starts_with(mark); }
    std::string Deserialize(std::string_view bytes) const override;

private:
    static constexpr char mark = '\xff';
    std::minstd_rand random{std::random_device()()};
};

/// Writes in the form that is bound first and reads all.
class PersistentDataSerializer {
public:
    std::string Serialize(std::string_view json) const;
    /// The JSON text; throws for bytes of no known form.
    std::string Deserialize(std::string_view bytes) const;

private:
    All<ISerializationProvider> forms = Inject();
};

}
