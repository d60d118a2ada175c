/*
 * Checks a value against the limits of its fields and throws at the first breach. Register files
 * the limits under the address of their RecordInfo, which must happen before a check can use them.
 * Check starts an Inspection that goes down through records, lists and tables; a record looks up
 * the limit of each field and passes it on with the field's value.
 */
#include "engine/core/Limits.h"

#include <unordered_map>

#include "engine/core/Log.h"

namespace {
// LIMITS lines register while static variables are set up, in no fixed order between source files;
// a static inside a function is ready at the first call.
std::unordered_map<const RecordInfo*, std::vector<FieldLimit>>& Known() {
    static std::unordered_map<const RecordInfo*, std::vector<FieldLimit>> s_known;
    return s_known;
}

bool IsText(const FieldType& type) { return &type == &FieldTypeOf<std::string>; }

template <class T>
bool ReadAs(const FieldType& type, const void* value, double& number) {
    if (&type != &FieldTypeOf<T>) return false;
    number = static_cast<double>(*static_cast<const T*>(value));
    return true;
}

// Walks through a value and adds up its texts.
class Inspection {
public:
    // Without a limit, texts, lists and tables fall back to the usual ones, but numbers pass
    // unchecked.
    void Visit(const FieldType& type, const void* value, const FieldLimit* limit) {
        if (type.record)
            VisitRecord(*type.record, value);
        else if (type.list || type.table)
            VisitItems(type, value, limit);
        else if (IsText(type))
            VisitText(*static_cast<const std::string*>(value), limit);
        else if (limit)
            VisitNumber(type, value, *limit);
    }

private:
    static void Require(bool isKept) {
        if (!isKept) throw LimitError{{"The message holds more than it may."}};
    }

    void VisitRecord(const RecordInfo& record, const void* value) {
        const auto known = Known().find(&record);
        for (const Field& field : record.Fields()) {
            const FieldLimit* limit = nullptr;
            if (known != Known().end())
                for (const FieldLimit& own : known->second)
                    if (own.offset == field.offset) limit = &own;
            Visit(*field.type, field.In(value), limit);
        }
    }

    // m_texts starts from zero here so that a list is measured by its own texts: after 300 bytes
    // elsewhere, a list with 200 is compared as 200, and 500 goes on to the outer one.
    void VisitItems(const FieldType& type, const void* value, const FieldLimit* limit) {
        const size_t textsBefore = std::exchange(m_texts, 0);
        size_t count = 0;
        if (type.list) {
            count = type.list->size(value);
            const auto* items = static_cast<const char*>(type.list->data(const_cast<void*>(value)));
            // Such elements hold no texts and get no limit, so there is nothing to visit.
            const bool isPlain = type.element->isPlain && !type.element->record;
            for (size_t i = 0; i < count && !isPlain; ++i)
                Visit(*type.element, items + i * type.element->size, nullptr);
        } else {
            type.table->forEach(value, [&](const void* key, const void* item) {
                ++count;
                Visit(*type.key, key, nullptr);
                if (item) Visit(*type.element, item, nullptr);
            });
        }
        Require(static_cast<double>(count) <= (limit ? limit->most : static_cast<double>(Limits::kUsualCount)));
        Require(!limit || limit->texts == 0 || m_texts <= limit->texts);
        m_texts += textsBefore;
    }

    void VisitText(const std::string& text, const FieldLimit* limit) {
        m_texts += text.size();
        Require(static_cast<double>(text.size()) <= (limit ? limit->most : static_cast<double>(Limits::kUsualText)));
    }

    // The negated test also refuses NaN, which fails both comparisons. AT_MOST sets least to 0, so
    // it refuses -1 as well.
    static void VisitNumber(const FieldType& type, const void* value, const FieldLimit& limit) {
        double number = 0;
        if (ReadAs<int>(type, value, number) || ReadAs<float>(type, value, number) ||
            ReadAs<double>(type, value, number) || ReadAs<int64_t>(type, value, number))
            if (!(number >= limit.least && number <= limit.most))
                throw DataError{"The message holds an impossible number."};
    }

    size_t m_texts = 0;
};
}  // namespace

// The first limits of a record stay: for a known one emplace changes nothing, and false comes
// back.
bool Limits::Register(const RecordInfo& record, std::vector<FieldLimit> limits) {
    return Known().emplace(&record, std::move(limits)).second;
}

void Limits::Check(const FieldType& type, const void* value) { Inspection().Visit(type, value, nullptr); }
