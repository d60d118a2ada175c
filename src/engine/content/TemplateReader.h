#pragma once
#include <deque>

#include "engine/content/ContentReader.h"
#include "engine/content/ContentText.h"

// Makes the hierarchies that templates and scenes describe. Their fields come in a second step, so that templates can
// refer to each other.
class TemplateReader {
public:
    TemplateReader() = default;
    // Makes only the object at the top, which refers to content of these classes only.
    explicit TemplateReader(std::span<const ClassInfo* const> followed) : m_followed(followed) {}

    GameObject* MakeTemplate(ContentText text);
    // The objects at the top of a scene, asleep.
    std::vector<GameObject*> MakeScene(ContentText text);
    void ReadFields();

private:
    struct File {
        explicit File(ContentText source) : text(std::move(source)), reader(text.fileName, text.pack) {}
        ContentText text;
        ContentReader reader;
    };
    struct ComponentFields {
        Component* component;
        const Value* values;
        ContentReader* reader;
    };

    File& AddFile(ContentText text);
    void Describe(GameObject* object, File& file);
    void Describe(GameObject* object, const Value& description, File& file);
    void CopyBase(GameObject* object, const Value& name, File& file);
    void AddComponents(GameObject* object, const Value& list, File& file);
    void AddChildren(GameObject* object, const Value& list, File& file);

    std::optional<std::span<const ClassInfo* const>> m_followed;
    std::deque<File> m_files;
    std::vector<ComponentFields> m_fields;
    std::vector<GameObject*> m_roots;
    int m_baseDepth = 0;
};
