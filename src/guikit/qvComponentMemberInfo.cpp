/*
 * Names a member of a component by text and looks it up in the class data when needed.
 * GetMemberType and GetProperty throw if the member is missing or holds no data, while GetMethod
 * returns null.
 */
#include "guikit/qvComponentMemberInfo.h"

#include "engine/scene/Members.h"

RECORD(qvComponentMemberInfo, Component, MemberName);

// If the component lacks the member, the first one on the same object that has it takes its place.
// If none has it, nothing changes.
void qvComponentMemberInfo::FindOwner() {
    if (!Component || IsValid()) return;
    // The leading :: means the type, which the field Component hides here.
    for (::Component* other : Component->gameObject()->GetComponents<::Component>())
        if (Members::Has(other->GetClass(), MemberName)) {
            Component = other;
            return;
        }
}

bool qvComponentMemberInfo::IsValid() const {
    return Component && !MemberName.empty() && Members::Has(Component->GetClass(), MemberName);
}

static void CheckMember(const qvComponentMemberInfo& info) {
    if (!info.IsValid()) throw std::invalid_argument("Member not found: " + info.ToString());
}

const FieldType& qvComponentMemberInfo::GetMemberType() const {
    CheckMember(*this);
    DataMember member = DataMember::Find(Component->GetClass(), MemberName);
    // The member exists, as CheckMember has passed, but it is not a field or property, so the
    // message names its kind.
    if (!member) throw std::invalid_argument(Format("Invalid member type: {0}", GetMethod() ? "Method" : "Event"));
    return member.Type();
}

const MethodMember* qvComponentMemberInfo::GetMethod() const {
    return Component ? Members::FindMethod(Component->GetClass(), MemberName) : nullptr;
}

Ref<qvObservableProperty> qvComponentMemberInfo::GetProperty() const {
    CheckMember(*this);
    if (!DataMember::Find(Component->GetClass(), MemberName))
        throw std::invalid_argument(Format("Member {0} is not an observable field or property", MemberName));
    return New<qvObservableProperty>(Component, MemberName);
}

std::string qvComponentMemberInfo::ToString() const {
    return Format("{0}.{1}", Component ? Component->GetClass().name : "[Missing ComponentType]",
                  MemberName.empty() ? "[Missing MemberName]" : MemberName);
}

// Differs from ToString only in the words for missing parts: with neither set it gives
// "[null].[null]".
std::string qvComponentMemberInfo::ToEndText() const {
    return Format("{0}.{1}", Component ? Component->GetClass().name : "[null]",
                  MemberName.empty() ? "[null]" : MemberName);
}
