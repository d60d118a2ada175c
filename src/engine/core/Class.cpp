/*
 * Turns what CLASS and RECORD lines register into tables for finding, reading, writing and
 * copying. Registration only links each info into one of two lists. Classes::Complete then walks
 * them, finishes base classes before derived ones, and fills field tables, ancestors, names and
 * indices. Looking up classes and fields relies on these, so it has to come after Complete.
 */
#include "engine/core/Class.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>

#include "engine/core/Asset.h"
#include "engine/core/Log.h"

namespace {
// Set at compile time, so registrations in other .cpp files can link into them in whatever order
// static objects are built.
ClassInfo* s_firstClass = nullptr;
RecordInfo* s_firstRecord = nullptr;

std::unordered_map<std::string_view, const ClassInfo*>& ClassesByName() {
    static std::unordered_map<std::string_view, const ClassInfo*> classes;
    return classes;
}

// Registration data lives as long as the program.
template <class T>
T* Keep(const std::vector<T>& items) {
    T* kept = new T[items.size() + 1];
    std::copy(items.begin(), items.end(), kept);
    return kept;
}
}  // namespace

CLASS(Asset, Object);

// The first match wins, and inherited fields come first. An empty name is refused before its first
// character is looked at.
const Field* RecordInfo::FindField(std::string_view fieldName) const {
    if (fieldName.empty()) return nullptr;
    for (const Field& field : Fields())
        if (field.name[0] == fieldName[0] && field.name == fieldName) return &field;
    return nullptr;
}

void RecordInfo::ReadFields(void* object, const Value& value, FieldReader& reader) const {
    if (value.IsList()) {
        if (value.Items().size() > m_fieldCount)
            return reader.ReportFault(value, Format("{0} has only {1} fields", name, m_fieldCount));
        // A short list sets the leading fields and leaves the others: two items for five fields
        // set the first two.
        for (size_t i = 0; i < value.Items().size(); ++i)
            m_fields[i].type->Read(m_fields[i].In(object), value.Items()[i], reader);
        return;
    }
    if (!value.IsMap() && !value.IsNone())
        return reader.ReportFault(value, Format("expected the fields of a {0}", name));
    for (Value::Entry entry : value.Entries()) {
        if (const Field* field = FindField(entry.key))
            field->type->Read(field->In(object), entry.value, reader);
        else if (!reader.IgnoresUnknownFields())
            reader.ReportFault(entry.value, Format("{0} has no field '{1}'", name, entry.key));
    }
}

Value RecordInfo::WriteFields(const void* object) const {
    Value map = Value::NewMap();
    for (const Field& field : Fields()) map.Set(field.name, field.type->Write(field.In(object)));
    return map;
}

bool RecordInfo::EqualFields(const void* a, const void* b) const {
    return std::ranges::all_of(Fields(), [&](const Field& f) { return f.type->Equals(f.In(a), f.In(b)); });
}

// Inherited fields keep the offsets that they have in their own class, so a base class with fields
// has to sit at the start of the object.
void RecordInfo::Complete(std::span<const Field> inherited) {
    std::vector<Field> fields(inherited.begin(), inherited.end());
    fields.insert(fields.end(), ownFields.begin(), ownFields.end());
    m_fields = Keep(fields);
    m_fieldCount = fields.size();

    for (const Field& field : fields)
        if (field.type->record && !field.type->record->name)
            Fatal(Format("The type of {0}::{1} has no RECORD line", name, field.name));
    m_isComplete = true;
}

void ClassInfo::Complete() {
    if (m_isComplete) return;
    if (!base->IsRegistered()) Fatal(Format("The base class of {0} has no CLASS line", name));
    base->Complete();
    m_depth = base->m_depth + 1;
    if (m_depth >= kMaxDepth) Fatal(Format("{0} has too many base classes", name));
    // Slot n holds the ancestor at depth n: a class right below Asset has Object, Asset and itself
    // in slots 0 to 2. That is why Is needs to compare just one slot.
    std::copy_n(base->m_ancestors, m_depth, m_ancestors);
    m_ancestors[m_depth] = this;
    // The larger kind wins, so what derives from an Asset can't fall back to Record.
    kind = std::max(kind, base->kind);
    if (frameOrder == 0) frameOrder = base->frameOrder;
    if (lateFrameOrder == 0) lateFrameOrder = base->lateFrameOrder;
    // Skips a base without own fields, which shortens the chain that CopyFields follows.
    m_inherited = base->ownFields.empty() ? base->m_inherited : base;
    RecordInfo::Complete(base->Fields());
}

void Classes::Register(ClassInfo& info) {
    info.m_nextClass = s_firstClass;
    s_firstClass = &info;
}

void Classes::Register(RecordInfo& info) {
    info.m_next = s_firstRecord;
    s_firstRecord = &info;
}

void Classes::Complete() {
    ClassInfo& root = ClassInfoOf<Object>;
    if (root.m_isComplete) return;
    // Object is filled in by hand and marked complete, which ends the recursion in
    // ClassInfo::Complete. It stays out of the name map and keeps index 0.
    root.name = "Object";
    root.m_ancestors[0] = &root;
    root.m_isComplete = true;
    // Has to come before the loop over the classes, where derived ones take the kind over.
    ClassInfoOf<Asset>.kind = ObjectKind::Asset;

    for (RecordInfo* info = s_firstRecord; info; info = info->m_next) info->Complete({});
    std::vector<ClassInfo*> classes;
    for (ClassInfo* info = s_firstClass; info; info = info->m_nextClass) {
        info->Complete();
        classes.push_back(info);
        if (!ClassesByName().emplace(info->name, info).second) Fatal(Format("There are two classes {0}", info->name));
    }
    // Numbered by name, so that they don't depend on the order in which files are linked.
    std::ranges::sort(classes, {}, [](const ClassInfo* info) { return std::string_view(info->name); });
    for (size_t i = 0; i < classes.size(); ++i) classes[i]->m_index = static_cast<uint16_t>(i + 1);
}

const ClassInfo* Classes::Find(std::string_view name) {
    auto found = ClassesByName().find(name);
    return found == ClassesByName().end() ? nullptr : found->second;
}

std::vector<const ClassInfo*> Classes::DerivedFrom(const ClassInfo& base) {
    std::vector<const ClassInfo*> classes;
    for (const auto& [name, info] : ClassesByName())
        if (info->Is(base)) classes.push_back(info);
    std::ranges::sort(classes, {}, &ClassInfo::Index);
    return classes;
}

Ref<Object> NewByName(std::string_view className) {
    const ClassInfo* info = Classes::Find(className);
    return info && info->create ? Ref<Object>::Adopt(info->create()) : nullptr;
}

// The original must not be null. Fields that no CLASS line names keep what the constructor gave
// them.
Ref<Object> CopyOf(const Object* original) {
    const ClassInfo& info = original->GetClass();
    if (!info.create)
        Fatal(Format("A {0} can't be copied", info.IsRegistered() ? info.name : "class without CLASS line"));
    Ref<Object> copy = Ref<Object>::Adopt(info.create());
    info.CopyFields(copy.Get(), original);
    return copy;
}

void InterfaceOffsets::Set(const ClassInfo& info, ptrdiff_t offset) {
    // Classes without a number share index 0, so an offset kept for one would be taken for all of
    // them.
    if (info.Index() == 0) return;
    if (m_offsets.size() <= info.Index()) m_offsets.resize(info.Index() + 1, kUnknown);
    m_offsets[info.Index()] = offset;
}
