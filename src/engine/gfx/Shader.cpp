/*
 * Reads shaders from YAML text and finds them by name. Find looks among those already loaded, then
 * the built-in ones, then the resources, and keeps what it gets. FromText may call Find for the
 * shader it begins as, so loading one can load a chain of others. ReadDefaults turns the merged
 * properties into values at the end.
 */
#include "engine/gfx/Shader.h"

#include "engine/content/AssetLoader.h"
#include "engine/content/Resources.h"
#include "engine/content/Yaml.h"
#include "engine/gfx/BuiltInShaders.h"
#include "engine/gfx/Texture.h"

RECORD(ShaderPass, vertex, fragment, blend, depthTest, depthWrite, colorMask, stencilTest, stencilAction, stencilValue);
CLASS(Shader, Asset, properties, queue, tags, keywords, functions, passes, isInObjectSpace);
ASSET_FILES("shader", Shader, Shader::FromText);
FIND_ASSETS(Shader, Shader::Find);

namespace {
Texture* StandardTexture(std::string_view name) {
    if (name == "white") return Texture::White();
    if (name == "black") return Texture::Black();
    return name == "clear" ? Texture::Clear() : nullptr;
}

auto& ShadersByName() {
    static std::map<std::string, Ref<Shader>, std::less<>> shaders;
    return shaders;
}
}  // namespace

Vector4 ReadShaderNumbers(const Value& value) {
    // A single 0.5 gives (0.5, 0, 0, 0), and the list [1, 0.5] gives (1, 0.5, 0, 0). Items after
    // the fourth are ignored.
    float numbers[4] = {static_cast<float>(value.AsFloat())};
    for (size_t i = 0; i < std::min<size_t>(value.Items().size(), 4); ++i)
        numbers[i] = static_cast<float>(value.Items()[i].AsFloat());
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

Ref<Shader> Shader::FromText(std::string_view text, std::string_view fileName) {
    FieldReader reader(fileName);
    Ref<Shader> shader = New<Shader>();
    shader->SetName(std::string(fileName));
    Value fields = ParseYaml(text, fileName);
    if (const Value* from = fields.Find("from")) {
        const Shader* original = Find(from->AsText());
        if (!original) throw DataError{Format("{0}: there is no shader '{1}'", fileName, from->AsText())};
        ClassInfoOf<Shader>.CopyFields(shader.Get(), original);
        fields.Remove("from");
    }
    // The original's properties come first and the text's are set over them, so a name in both
    // takes the value from the text.
    Value properties = shader->properties.IsMap() ? shader->properties : Value::NewMap();
    for (const auto& [name, value] : fields["properties"].Entries()) properties.Set(name, value);
    fields.Set("properties", properties);
    // Taken out before the fields are read: if the text has no functions, the original's would
    // otherwise stay and be added a second time. They go in front, so that new functions can call
    // them.
    std::string functions = std::exchange(shader->functions, {});
    ClassInfoOf<Shader>.ReadFields(shader.Get(), fields, reader);
    shader->functions.insert(0, functions);
    // Checked after all fields are read, so one attempt can count several faults.
    if (reader.FaultCount() > 0) throw DataError{Format("{0}: the shader can't be used", fileName)};
    shader->ReadDefaults();
    return shader;
}

void Shader::ReadDefaults() {
    for (const auto& [name, value] : properties.Entries()) {
        if (!value.IsText()) {
            m_defaults.SetVector(name, ReadShaderNumbers(value));
            continue;
        }
        // An unknown name still gets an entry, with a null texture; the error is logged and the
        // shader stays in use.
        m_defaults.SetTexture(name, StandardTexture(value.AsText()));
        if (!StandardTexture(value.AsText())) Log::Error("{0}: there is no texture '{1}'", Name(), value.AsText());
    }
}

Shader* Shader::Find(std::string_view name) {
    auto& shaders = ShadersByName();
    auto found = shaders.find(name);
    if (found != shaders.end() && found->second) return found->second;
    // A name that isn't found is not remembered, so the next call searches again.
    Ref<Shader> shader = BuiltInShader(name);
    if (!shader) shader = Resources::Load<Shader>(name);
    if (!shader) return nullptr;
    // FromText named it after its file; from here on it bears the name it was asked for by.
    shader->SetName(std::string(name));
    return shaders.insert_or_assign(std::string(name), std::move(shader)).first->second;
}

PropertyValues& GlobalShaderValues() {
    static PropertyValues values;
    return values;
}
