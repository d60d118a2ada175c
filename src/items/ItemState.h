#pragma once
#include "engine/core/Value.h"
#include "items/PickupObject.h"

// What an item remembers of itself: it is saved with the run, and goes along when the item is dropped. And what a thing
// on the floor remembers: the run saves it by its name. One line beside CLASS, outside of nameless namespaces:
//     STATE(TombrelEggItem, m_numberElapsedFloors);
//     STATE(CrestDoorController, m_isOpen);
// Saved runs hold the values in this order: new ones stand at the end.
class ItemState {
public:
    static void Write(const Component& item, std::vector<Value>& data);
    // What an older run lacks stays as it is.
    static void Read(Component& item, const std::vector<Value>& data);
    // Likewise by the line of its family's base class, as whether anybody has had it.
    static std::vector<Value> TakeOfFamily(const Component& item);
    static void GiveBackOfFamily(Component& item, const std::vector<Value>& data);
    // Between two items of one kind.
    static void Copy(Component& to, const Component& from);
    // What hangs on this one alone stands behind everything else.
    static void WriteCurse(const PickupObject& item, std::vector<Value>& data);
    static void TakeCurse(PickupObject& item, std::vector<Value>& data);
    static bool HasAny(const Component& thing) { return Find(thing) != nullptr; }
    // Online it is one thing for both players.
    static bool IsShared(const Component& thing);
    static bool Share(const ClassInfo& kind);

private:
    template <class Item, auto... Fields>
    friend struct ItemStateOf;

    struct Entry {
        const ClassInfo* owner;
        void (*write)(const Component& item, std::vector<Value>& data);
        void (*read)(Component& item, const std::vector<Value>& data);
        void (*copy)(Component& to, const Component& from);
    };
    static bool Add(const Entry& entry);
    static const Entry* Find(const Component& item);
    // Of the highest base class that has any.
    static const Entry* FindOfFamily(const Component& item);

    // A kind of item is kept by its number.
    static int IdOf(const Component* item);
    static Component* TemplateOf(int id);
    // Several stand in one text.
    static std::string IdsOf(const std::vector<Ref<PickupObject>>& items);
    static std::vector<Ref<PickupObject>> ItemsOf(const std::string& ids);

    template <class T>
    static Value ToValue(const T& field) {
        if constexpr (std::is_enum_v<T>)
            return static_cast<int>(field);
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<double>(field);
        else if constexpr (requires { field.Identity(); })
            return IdOf(field.Get());
        else if constexpr (requires { field.front().Identity(); })
            return IdsOf(field);
        else
            return field;
    }
    template <class T>
    static void Set(T& field, const Value& value) {
        if (value.IsNone()) return;
        if constexpr (std::is_same_v<T, bool>)
            field = value.AsBool();
        else if constexpr (std::is_floating_point_v<T>)
            field = static_cast<T>(value.AsFloat());
        else if constexpr (std::is_same_v<T, std::string>)
            field = value.AsText();
        else if constexpr (requires { field.Identity(); })
            field = As<std::remove_pointer_t<decltype(field.Get())>>(TemplateOf(static_cast<int>(value.AsInt())));
        else if constexpr (requires { field.front().Identity(); })
            field = ItemsOf(value.AsText());
        else
            field = static_cast<T>(value.AsInt());
    }
};

template <class Item, auto... Fields>
struct ItemStateOf {
    static void Write(const Component& item, std::vector<Value>& data) {
        (data.push_back(ItemState::ToValue(static_cast<const Item&>(item).*Fields)), ...);
    }
    static void Read(Component& item, const std::vector<Value>& data) {
        size_t next = 0;
        auto take = [&] { return next < data.size() ? data[next++] : Value(); };
        (ItemState::Set(static_cast<Item&>(item).*Fields, take()), ...);
    }
    static void Copy(Component& to, const Component& from) {
        ((static_cast<Item&>(to).*Fields = static_cast<const Item&>(from).*Fields), ...);
    }
    static inline const bool s_isKnown = ItemState::Add({&ClassInfoOf<Item>, Write, Read, Copy});
};

#define STATE_FIELD(Type, name) , &Type::name
// What both players change online, where most things are there for each of them: whoever comes back to the session
// finds it as his partner has it.
#define SHARED_STATE(Type, ...) \
    STATE(Type, __VA_ARGS__);   \
    [[maybe_unused]] static const bool JOIN(s_isShared, __LINE__) = ItemState::Share(ClassInfoOf<Type>)
#define STATE(Type, ...) template struct ItemStateOf<Type FOR_EACH(STATE_FIELD, Type, __VA_ARGS__)>
