/*
 * Builds trees of game objects from parsed descriptions in two steps. MakeTemplate and MakeScene
 * create the objects and components at once and queue the fields of the components; ReadFields
 * then sets them, when every object they may refer to can exist. Describe handles one object and
 * comes back to itself through CopyBase and AddChildren. The queue points into the texts and
 * readers in m_files, so this reader must live until ReadFields is done.
 */
#include "engine/content/TemplateReader.h"

#include "engine/content/Resources.h"
#include "engine/gfx/Layers.h"

namespace {
// A template that is based on itself would have no end.
constexpr int kMaxBaseDepth = 30;

template <class T>
void ReadValue(T& target, const Value& value, FieldReader& reader) {
    FieldTypeOf<T>.Read(&target, value, reader);
}

// A lone number turns about z only, so 90 means an angle of 90 in z; anything else is read as a
// vector of angles.
Quaternion ReadRotation(const Value& value, FieldReader& reader) {
    Vector3 angles;
    if (value.IsNumber())
        ReadValue(angles.z, value, reader);
    else
        ReadValue(angles, value, reader);
    return Quaternion::Euler(angles);
}

int ReadLayer(const Value& value, FieldReader& reader) {
    int layer = value.IsText() ? Layers::Find(value.AsText()) : static_cast<int>(value.AsInt(-1));
    // Layers run from 0 to 31. The -1 asked for above falls outside, as 32 does, so both are
    // reported and the object lands in the default layer.
    if (layer >= 0 && layer < 32) return layer;
    reader.ReportFault(value, Format("there is no layer '{0}'", value.AsText()));
    return Layers::Default;
}

// The first that fits and hasn't been described yet in this list.
template <class T>
T* FindNext(const auto& all, const std::vector<T*>& done, auto fits) {
    // Skipping what is done lets two entries that fit the same items take the first and the second
    // of them, in order, instead of both changing the first.
    for (T* item : all)
        if (fits(item) && std::ranges::find(done, item) == done.end()) return item;
    return nullptr;
}
}  // namespace

TemplateReader::File& TemplateReader::AddFile(ContentText text) {
    // A deque keeps its elements in place as it grows. That matters because Describe still holds a
    // reference to one file while CopyBase adds the next, and m_fields keeps pointers to the
    // readers.
    File& file = m_files.emplace_back(std::move(text));
    if (m_followed) file.reader.FollowOnly(*m_followed);
    return file;
}

GameObject* TemplateReader::MakeTemplate(ContentText text) {
    File& file = AddFile(std::move(text));
    GameObject* object = GameObject::New({});
    object->m_isTemplate = true;
    m_roots = {object};
    Describe(object, file);
    return object;
}

std::vector<GameObject*> TemplateReader::MakeScene(ContentText text) {
    File& file = AddFile(std::move(text));
    const Value& objects = *file.text.value;
    if (!objects.IsList()) file.reader.ReportFault(objects, "a scene is a list of objects");
    for (const Value& description : objects.Items()) {
        GameObject* object = m_roots.emplace_back(GameObject::New({}));
        Describe(object, description, file);
        // Asleep until the scene is activated.
        object->m_isTemplate = true;
    }
    return m_roots;
}

void TemplateReader::ReadFields() {
    // The fields of a base were queued before those of the template made from it, so the latter
    // are read later and win.
    for (auto [component, values, reader] : m_fields) {
        const ClassInfo& info = component->GetClass();
        reader->SetOwner(component->transform(), m_roots);
        const Value* isEnabled = values->Find("enabled");
        // As a rule "enabled" is the switch of the component itself and not a field of its class.
        // A class that declares a field of that name reads it like the others.
        if (!isEnabled || info.FindField("enabled")) {
            info.ReadFields(component, *values, *reader);
            continue;
        }
        component->SetEnabled(isEnabled->AsBool());
        // Works on a copy without the key, since the class has no field for it; the text itself
        // stays as it is.
        Value others = *values;
        others.Remove("enabled");
        info.ReadFields(component, others, *reader);
    }
    m_fields.clear();
}

void TemplateReader::Describe(GameObject* object, File& file) {
    Describe(object, *file.text.value, file);
    // The file's name is the fallback. If B is made from A and neither gives a name, CopyBase
    // first names the object after A, then this line names it after B. A child with "from" and no
    // name of its own keeps the name it got from its base.
    if (!file.text.value->Find("name")) object->SetName(file.text.name);
}

void TemplateReader::Describe(GameObject* object, const Value& description, File& file) {
    // An empty description is allowed and changes nothing.
    if (!description.IsMap() && !description.IsNone())
        return file.reader.ReportFault(description, "expected an object with a name, components and so on");
    // The base comes first wherever "from" stands among the keys, so that what is described here
    // overrides it.
    if (const Value* base = description.Find("from")) CopyBase(object, *base, file);
    Transform* place = object->transform();
    for (auto [key, value] : description.Entries()) {
        if (key == "from") continue;
        if (key == "name") {
            object->SetName(value.AsText());
        } else if (key == "tag") {
            object->SetTag(value.AsText());
        } else if (key == "layer") {
            object->SetLayer(ReadLayer(value, file.reader));
        } else if (key == "active") {
            object->SetActive(value.AsBool());
        } else if (key == "position") {
            // Starts from the present position, which may come from the base, so that a part the
            // reader leaves alone keeps its value. Scale does the same; a rotation is replaced
            // whole.
            Vector3 position = place->LocalPosition();
            ReadValue(position, value, file.reader);
            place->SetLocalPosition(position);
        } else if (key == "rotation") {
            place->SetLocalRotation(ReadRotation(value, file.reader));
        } else if (key == "scale") {
            Vector3 scale = place->LocalScale();
            ReadValue(scale, value, file.reader);
            place->SetLocalScale(scale);
        } else if (key == "components") {
            AddComponents(object, value, file);
        } else if (key == "children") {
            // With a list of followed classes only the object at the top is made, and children are
            // passed over without a fault.
            if (!m_followed) AddChildren(object, value, file);
        } else {
            file.reader.ReportFault(value, Format("an object has no '{0}'", key));
        }
    }
}

void TemplateReader::CopyBase(GameObject* object, const Value& name, File& file) {
    std::optional<ContentText> text =
        Resources::AskPacks(name.AsText(), file.text.pack,
                            [](Pack& pack, std::string_view path) { return pack.ReadText(path, "template.yaml"); });
    if (!text) return file.reader.ReportFault(name, Format("there is no template '{0}'", name.AsText()));
    // The depth counts bases that are open within each other: 30 may be, and the 31st is refused.
    // As children are described inside their base, this also ends a template that has itself as a
    // child.
    if (m_baseDepth == kMaxBaseDepth) return file.reader.ReportFault(name, "the template is made from itself");
    ++m_baseDepth;
    Describe(object, AddFile(std::move(*text)));
    --m_baseDepth;
}

// An entry that names a class which the object has from its base changes that component.
void TemplateReader::AddComponents(GameObject* object, const Value& list, File& file) {
    std::vector<Component*> done;
    for (const Value& item : list.Items()) {
        // An entry is either the bare name of a class or a map whose single key is that name and
        // whose value holds the fields.
        if (!item.IsText() && !(item.IsMap() && item.Items().size() == 1)) {
            file.reader.ReportFault(item, "expected the class of a component, and its fields");
            continue;
        }
        std::string className = item.IsText() ? item.AsText() : (*item.Entries().begin()).key;
        const ClassInfo* info = Classes::Find(className);
        // An object has its Transform from the start, and the keys for position, rotation and
        // scale set it.
        if (!info || !info->create || !info->Is(ClassInfoOf<Component>) || info == &ClassInfoOf<Transform>) {
            file.reader.ReportFault(item, Format("there is no component '{0}' that can be added", className));
            continue;
        }
        // The class must be the very same; a component of a derived class doesn't fit.
        auto fits = [&](Component* known) { return &known->GetClass() == info; };
        Component* component = FindNext(object->Components(), done, fits);
        if (!component) component = object->MakeComponent(*info);
        done.push_back(component);
        if (item.IsMap()) m_fields.push_back({component, &item.Items()[0], &file.reader});
    }
}

// An entry with the name of a child which the object has from its base changes that child.
void TemplateReader::AddChildren(GameObject* object, const Value& list, File& file) {
    std::vector<Transform*> done;
    for (const Value& description : list.Items()) {
        const Value* name = description.Find("name");
        bool isCopy = description.Find("from");
        if (!name && !isCopy) file.reader.ReportFault(description, "the child has no name");
        // A child with "from" is always a new object, even if the base has one of that name.
        // Without "from", the name picks the child to change.
        auto fits = [&](Transform* known) { return name && !isCopy && known->Name() == name->AsText(); };
        Transform* child = FindNext(object->transform()->Children(), done, fits);
        if (!child) {
            child = GameObject::New({})->transform();
            child->gameObject()->Enter(object->transform());
        }
        // New children are noted too. Otherwise a second entry named "Spark" could find the one
        // just made and change it, where another was asked for.
        done.push_back(child);
        Describe(child->gameObject(), description, file);
    }
}
