#pragma once
#include "guikit/qvMarkupStyle.h"

class qvMarkupBox;

// A piece of a formatted text: a word, or a tag with what stands in it.
class qvMarkupElement : public Object {
public:
    qvMarkupElement* Parent() const { return m_parent; }
    const std::vector<Ref<qvMarkupElement>>& ChildNodes() const { return m_childNodes; }
    void AddChildNode(qvMarkupElement* node);
    // Puts its boxes into the container.
    virtual void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) = 0;
    virtual std::string ToString() const = 0;

private:
    qvMarkupElement* m_parent = nullptr;
    std::vector<Ref<qvMarkupElement>> m_childNodes;
};

// A word, some blanks or a line break.
class qvMarkupString : public qvMarkupElement {
public:
    explicit qvMarkupString(std::string text);
    const std::string& Text() const { return m_text; }
    bool IsWhitespace() const { return m_isWhitespace; }
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override;
    std::string ToString() const override { return m_text; }

private:
    std::string m_text;
    bool m_isWhitespace;
};

struct qvMarkupAttribute {
    std::string Name, Value;
    std::string ToString() const { return Format("{0}='{1}'", Name, Value); }
};

// Tags without a meaning of their own pass the style on as it is.
class qvMarkupTag : public qvMarkupElement {
public:
    // The class that knows the name, which is lower case.
    static Ref<qvMarkupTag> Create(const std::string& name);

    std::string TagName;
    bool IsEndTag = false;
    bool IsClosedTag = false;  // nothing stands in it
    std::vector<qvMarkupAttribute> Attributes;

    // The first that has one of the names; null when there is none.
    const std::string* FindAttribute(std::initializer_list<std::string_view> names) const;
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override;
    std::string ToString() const override;

protected:
    // Of letters, colours and lines.
    void ApplyTextStyleAttributes(qvMarkupStyle& style) const;
    void LayOutChildren(qvMarkupBox* container, const qvMarkupStyle& style);
};

// What stands in it can be clicked.
class qvMarkupTagAnchor : public qvMarkupTag {
public:
    std::string HRef() const;
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override;
};

// Reads texts with tags as "<b>" and "<font color='red' size='20'>", and characters as "&lt;". Any end tag closes the
// innermost tag that is open.
struct qvMarkupParser {
    static std::vector<Ref<qvMarkupElement>> Parse(std::string_view source);
};

struct qvMarkupEntity {
    // Puts the characters in place of their names.
    static std::string Replace(std::string text);
};
