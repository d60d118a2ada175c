/*
 * Turns the engine's textures, meshes and shaders into OpenGL ES objects when they are first
 * needed, and draws with them. The Prepare methods keep the GL side in the object's own m_device
 * and bring it up to date; Draw goes through them to uniforms, state and triangles. SetTarget has
 * to come before Clear and Draw, which work on the target and area it stored. Clearing a whole
 * target is only noted at first and carried out before the next draw, read or blit that needs it.
 * The steps share GL's global state, so their order matters.
 */
#include "engine/gfx/GlesDevice.h"

#include <GLES3/gl3.h>

#include <charconv>

#include "engine/gfx/ShaderSource.h"

namespace {
struct GlTexture : DeviceObject {
    // Zero means that there is none: plain textures have no framebuffer and no depth.
    // attachedDepth is the renderbuffer that hangs on the framebuffer now, which may be the
    // ownDepth of another target.
    GLuint id = 0, framebuffer = 0, ownDepth = 0, attachedDepth = 0;
    GLenum depthAttachment = 0;
    // The sampling last given to GL. BindTexture compares it with the texture's own fields to find
    // out whether they were changed since.
    TextureFilter filter = TextureFilter::Point;
    TextureWrap wrap = TextureWrap::Clamp;
    // What is to be cleared before anybody draws there or reads it. Most clears are in vain, and the others cost less
    // in one go with what is drawn.
    std::optional<Color> awaitedColor;
    // Kept with the target that owns the depth buffer, not with the one whose color is drawn, as
    // several targets may share one depth buffer.
    bool isDepthAwaited = false;

    ~GlTexture() override {
        // Names are deleted only while the object is usable. Those that are still zero do no harm,
        // as GL ignores them.
        if (!IsUsable()) return;
        glDeleteTextures(1, &id);
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteRenderbuffers(1, &ownDepth);
    }
};

struct GlVertices : DeviceObject {
    GLuint array = 0, buffers[2] = {};

    GlVertices() {
        glGenVertexArrays(1, &array);
        glGenBuffers(2, buffers);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        // The vertex array remembers this binding, so Fill needs to bind only the array to reach
        // the index buffer. The GL_ARRAY_BUFFER binding isn't remembered that way, and Fill
        // repeats it.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        // MakeProgram binds no attribute locations, so the shader text itself has to use these
        // numbers.
        SetAttribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
        SetAttribute(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        SetAttribute(2, 2, GL_FLOAT, offsetof(Vertex, uv));
        SetAttribute(3, 2, GL_FLOAT, offsetof(Vertex, uv2));
        SetAttribute(4, 3, GL_BYTE, offsetof(Vertex, normal));
        SetAttribute(5, 4, GL_BYTE, offsetof(Vertex, tangent));
    }
    ~GlVertices() override {
        if (!IsUsable()) return;
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(2, buffers);
    }
    // Replaces the whole contents of both buffers, so the sizes may differ from call to call.
    // Leaves this vertex array bound.
    void Fill(std::span<const Vertex> vertices, std::span<const int> indices, GLenum usage) {
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), usage);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(), usage);
    }

private:
    static void SetAttribute(GLuint location, GLint count, GLenum type, size_t offset) {
        glEnableVertexAttribArray(location);
        // Everything but floats is normalized: a color byte of 255 reaches the shader as 1.0, and
        // so does a signed normal byte of 127.
        glVertexAttribPointer(location, count, type, type != GL_FLOAT, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    }
};

struct GlUniform {
    ShaderProperty property;
    GLint location;
    // Decides in SetUniforms which glUniform call is used, or that a texture is bound instead.
    GLenum type;
};

struct GlProgram {
    // Stays 0 when the program couldn't be built, and Draw then leaves the call out.
    GLuint id = 0;
    // GL ignores values sent to location -1, so a shader needn't use all of these.
    GLint viewProjection = -1, objectToWorld = -1, targetSize = -1;
    std::vector<GlUniform> uniforms;
};

struct GlShader : DeviceObject {
    std::map<uint64_t, GlProgram> programs;  // by pass and enabled keywords

    ~GlShader() override {
        if (!IsUsable()) return;
        for (auto& [key, program] : programs) glDeleteProgram(program.id);
    }
};

// Gives 0 after logging the reason, which is cut to what fits the buffer.
GLuint CompileStage(GLenum stage, const std::string& source, const std::string& name) {
    GLuint id = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(id, 1, &text, nullptr);
    glCompileShader(id);
    GLint isCompiled = 0;
    glGetShaderiv(id, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return id;
    char log[1000] = "";
    glGetShaderInfoLog(id, sizeof(log), nullptr, log);
    Log::Error("The {0} stage of the shader '{1}' doesn't compile: {2}",
               stage == GL_VERTEX_SHADER ? "vertex" : "fragment", name, log);
    glDeleteShader(id);
    return 0;
}

// Both stages are compiled even if the first one fails, so that the errors of both get into the
// log at once.
GlProgram MakeProgram(const Shader& shader, const ShaderPass& pass, const std::vector<std::string>& keywords) {
    ShaderSource source(shader, pass, keywords);
    GlProgram program;
    GLuint vertex = CompileStage(GL_VERTEX_SHADER, source.vertex, shader.Name());
    GLuint fragment = CompileStage(GL_FRAGMENT_SHADER, source.fragment, shader.Name());
    if (vertex && fragment) {
        program.id = glCreateProgram();
        glAttachShader(program.id, vertex);
        glAttachShader(program.id, fragment);
        glLinkProgram(program.id);
        GLint isLinked = 0;
        glGetProgramiv(program.id, GL_LINK_STATUS, &isLinked);
        if (!isLinked) {
            char log[1000] = "";
            glGetProgramInfoLog(program.id, sizeof(log), nullptr, log);
            Log::Error("The shader '{0}' can't be linked: {1}", shader.Name(), log);
            glDeleteProgram(program.id);
            program.id = 0;
        }
    }
    // A shader that is attached to a program is only marked here and lives on until the program is
    // deleted. Zero, from a failed stage, is ignored.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    if (!program.id) return program;

    GLint count = 0;
    glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
    // Only uniforms that the linked program really uses are listed. The engine's own three get
    // fixed places, and the rest are looked up by name for each draw.
    for (GLint i = 0; i < count; ++i) {
        char name[100] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program.id, i, sizeof(name), nullptr, &size, &type, name);
        GLint location = glGetUniformLocation(program.id, name);
        if (std::string_view(name) == "engineViewProjection")
            program.viewProjection = location;
        else if (std::string_view(name) == "engineObjectToWorld")
            program.objectToWorld = location;
        else if (std::string_view(name) == "engineTargetSize")
            program.targetSize = location;
        else
            program.uniforms.push_back({name, location, type});
    }
    constexpr auto kMaxTextures = 16;  // what every device can do
    if (std::ranges::count(program.uniforms, GLenum{GL_SAMPLER_2D}, &GlUniform::type) > kMaxTextures)
        Log::Error("The shader '{0}' reads more than {1} textures", shader.Name(), kMaxTextures);
    return program;
}

GLenum GlCompare(CompareMode mode) {
    // Indexed by the enum's number, so the order here has to follow that of CompareMode.
    constexpr GLenum kModes[] = {GL_ALWAYS, GL_NEVER, GL_LESS, GL_LEQUAL, GL_EQUAL, GL_NOTEQUAL, GL_GEQUAL, GL_GREATER};
    return kModes[static_cast<int>(mode)];
}

void SetBlend(BlendMode mode) {
    if (mode == BlendMode::None) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    switch (mode) {
        case BlendMode::Alpha:
            // Alpha has factors of its own so that the target's alpha adds up as coverage: 0.5
            // drawn over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75. With the color's factors it would be
            // 0.25 + 0.25 = 0.5.
            return glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        case BlendMode::Premultiplied: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        case BlendMode::Add: return glBlendFunc(GL_ONE, GL_ONE);
        case BlendMode::Multiply: return glBlendFunc(GL_DST_COLOR, GL_ZERO);
        // Source plus target times (1 - source): 0.5 over 0.5 gives 0.75, and the result doesn't
        // pass 1 while both are within 0 to 1.
        case BlendMode::Screen: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
        case BlendMode::None: return;
    }
}

// Where a draw call's values are found, the first ones first.
class ValueSearch {
public:
    // The order decides: the call's values hide the material's, those hide the shader's defaults,
    // and global values come last. So a global value is not seen where the shader has a default
    // for the same property. Only pointers are kept, so the search must not outlive the call.
    explicit ValueSearch(const DrawCall& call)
        : m_mainTexture(call.mainTexture),
          m_places{call.values, &call.material->Values(), &call.shader->Defaults(), &GlobalShaderValues()} {}
    const PropertyValues::Entry* Find(ShaderProperty property) const {
        // A place may be null, as for a call without values of its own.
        for (const PropertyValues* place : m_places)
            if (const PropertyValues::Entry* entry = place ? place->Find(property) : nullptr) return entry;
        return nullptr;
    }
    Texture* FindTexture(ShaderProperty property) const {
        static const ShaderProperty kMainTexture = "_MainTex";
        // The call's main texture wins even over a "_MainTex" in the call's values.
        if (m_mainTexture && property == kMainTexture) return m_mainTexture;
        const PropertyValues::Entry* entry = Find(property);
        // The first entry found ends the search even if its texture is null; BindTexture then
        // takes black.
        return entry ? entry->texture.Get() : nullptr;
    }

private:
    Texture* m_mainTexture;
    const PropertyValues* m_places[4];
};
}  // namespace

class GlesDevice final : public Device {
public:
    // The context has to be current before this body runs, because m_stream already makes its GL
    // objects as a member.
    GlesDevice() {
        std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        // Without either extension Create falls back to eight bits per channel for HighRange
        // targets, and Read has to follow suit.
        m_hasHalfFloat = extensions.find("GL_EXT_color_buffer_half_float") != std::string_view::npos ||
                         extensions.find("GL_EXT_color_buffer_float") != std::string_view::npos;
        // Stays on for good: glClear takes no notice of the viewport, and only the scissor keeps
        // it within the area.
        glEnable(GL_SCISSOR_TEST);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    }

    bool IsDrawing() const override { return true; }
    bool Supports(TargetFormat format) override { return format == TargetFormat::Default || m_hasHalfFloat; }

    void SetTarget(RenderTarget* target, const PixelArea& area, RenderTarget* depthFrom) override {
        GlTexture& texture = Prepare(*target);
        m_target = target;
        m_depthOwner = depthFrom ? depthFrom : target;
        m_area = area;
        glBindFramebuffer(GL_FRAMEBUFFER, texture.framebuffer);
        // This may create the other target while the first one's framebuffer is bound. Create puts
        // the binding back, so AttachDepth below still changes the right framebuffer.
        GlTexture& depth = depthFrom ? Prepare(*depthFrom) : texture;
        // Also brings back the target's own depth: after a draw with another's depth, a call
        // without depthFrom finds the two names different and attaches its own again.
        if (depth.ownDepth != texture.attachedDepth) AttachDepth(texture, depth);
        glViewport(area.x, area.y, area.width, area.height);
        glScissor(area.x, area.y, area.width, area.height);
    }

    void SetViewProjection(const Matrix4& matrix) override { m_viewProjection = matrix; }

    void Clear(const Color* color, bool depth) override {
        // A clear of just a part can't be put off, since awaited clears cover the whole target.
        // Older awaited ones go first, or they would later wipe out this part.
        if (m_area.width < m_target->Width() || m_area.height < m_target->Height()) {
            ClearAwaited();
            return ClearNow(color, depth);
        }
        // A later clear before any draw just replaces the color, and the earlier one costs
        // nothing.
        if (color) Prepare(*m_target).awaitedColor = *color;
        if (depth) Prepare(*m_depthOwner).isDepthAwaited = true;
    }

    // Clears whatever framebuffer is bound, within the current scissor, so callers have to set
    // both first.
    static void ClearNow(const Color* color, bool depth) {
        GLbitfield parts = 0;
        if (color) {
            parts |= GL_COLOR_BUFFER_BIT;
            // glClear obeys the masks, and the last pass may have switched off some channels in
            // SetState.
            glColorMask(true, true, true, true);
            glClearColor(color->r, color->g, color->b, color->a);
        }
        if (depth) {
            parts |= GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
            glDepthMask(true);  // without it the clear is ignored in silence
            glStencilMask(0xff);
        }
        glClear(parts);
    }

    // Each upload replaces the one before, so its calls have to be drawn before the next upload.
    // An empty one leaves the old contents in place.
    void Upload(std::span<const Vertex> vertices, std::span<const int> indices) override {
        if (!vertices.empty()) m_stream.Fill(vertices, indices, GL_STREAM_DRAW);
    }

    void Draw(const DrawCall& call, int passNumber) override {
        const ShaderPass& pass = call.shader->passes[passNumber];
        // The const is cast away because the GL objects are kept inside the shader, and likewise
        // inside the mesh below.
        GlProgram& program = Prepare(const_cast<Shader&>(*call.shader), *call.material, passNumber);
        if (!program.id) return;
        // Has to come before SetState, as clearing opens the color and depth masks that the pass
        // may want closed.
        ClearAwaited();
        ValueSearch values(call);
        glUseProgram(program.id);
        glUniformMatrix4fv(program.viewProjection, 1, false, m_viewProjection.m);
        glUniformMatrix4fv(program.objectToWorld, 1, false, call.objectToWorld->m);
        glUniform2f(program.targetSize, static_cast<float>(m_target->Width()), static_cast<float>(m_target->Height()));
        SetUniforms(program, values);
        // After the uniforms for the same reason: binding a texture may carry out that texture's
        // awaited clear, which changes the masks.
        SetState(pass, values);
        // A call without a mesh draws from the last Upload. Preparing a mesh may bind and fill
        // buffers, so the array is bound right before the draw.
        glBindVertexArray(call.mesh ? Prepare(const_cast<Mesh&>(*call.mesh)).array : m_stream.array);
        // With an index buffer bound the last argument is an offset in bytes: a firstIndex of 6
        // becomes 24.
        glDrawElements(GL_TRIANGLES, call.indexCount, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(static_cast<size_t>(call.firstIndex) * sizeof(int)));
    }

    // The span needs room for width times height pixels; rows come from the bottom up. The target
    // read stays bound, so SetTarget has to come before further drawing.
    void Read(RenderTarget* target, std::span<Color32> pixels) override {
        GlTexture& texture = Prepare(*target);
        ClearAwaited(*target, texture);
        glBindFramebuffer(GL_FRAMEBUFFER, texture.framebuffer);
        // GL ES reads fixed-point targets as bytes and floating-point ones as floats. A HighRange
        // target is a byte target, too, if the device lacks half floats.
        if (target->Format() == TargetFormat::Default || !m_hasHalfFloat) {
            glReadPixels(0, 0, target->Width(), target->Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
            return;
        }
        std::vector<Color> colors(pixels.size());
        glReadPixels(0, 0, target->Width(), target->Height(), GL_RGBA, GL_FLOAT, colors.data());
        std::ranges::copy(colors, pixels.begin());
    }

    void ShowOnWindow(RenderTarget* target, int width, int height) override {
        GlTexture& texture = Prepare(*target);
        ClearAwaited(*target, texture);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        // A blit is cut by the scissor, which still has the area of the last target. SetTarget has
        // to set it and the framebuffer again before the next draw.
        glScissor(0, 0, width, height);
        glBlitFramebuffer(0, 0, target->Width(), target->Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }

private:
    // Null when nothing was made yet or it can't be used any more; Prepare then makes a new one.
    // The cast isn't checked, so T has to be the type that Prepare stores for this owner.
    template <class T, class Owner>
    static T* Usable(const Owner& owner) {
        return owner.m_device && owner.m_device->IsUsable() ? static_cast<T*>(owner.m_device.get()) : nullptr;
    }

    // Of the target that is drawn into.
    void ClearAwaited() {
        // Both are the same object unless the depth was borrowed by SetTarget.
        GlTexture &texture = Prepare(*m_target), &depth = Prepare(*m_depthOwner);
        if (!texture.awaitedColor && !depth.isDepthAwaited) return;
        // The awaited clear is for the whole target, though drawing may by now be limited to a
        // part. The scissor goes back to that part afterwards.
        glScissor(0, 0, m_target->Width(), m_target->Height());
        ClearNow(texture.awaitedColor ? &*texture.awaitedColor : nullptr, depth.isDepthAwaited);
        glScissor(m_area.x, m_area.y, m_area.width, m_area.height);
        texture.awaitedColor = {};
        depth.isDepthAwaited = false;
    }

    // Of one that is read, maybe in the middle of a draw into another.
    static void ClearAwaited(const Texture& texture, GlTexture& prepared) {
        // Only the color counts, since textures are read for nothing else here. An awaited depth
        // clear stays awaited.
        if (!prepared.awaitedColor) return;
        GLint current = 0, scissor[4];
        // The draw in progress needs its own framebuffer and scissor again, so both are saved here
        // and put back at the end.
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &current);
        glGetIntegerv(GL_SCISSOR_BOX, scissor);
        glBindFramebuffer(GL_FRAMEBUFFER, prepared.framebuffer);
        glScissor(0, 0, texture.Width(), texture.Height());
        ClearNow(&*prepared.awaitedColor, false);
        prepared.awaitedColor = {};
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(current));
        glScissor(scissor[0], scissor[1], scissor[2], scissor[3]);
    }

    GlTexture& Prepare(Texture& texture) {
        auto* found = Usable<GlTexture>(texture);
        if (!found) {
            texture.m_device = std::make_unique<GlTexture>();
            found = static_cast<GlTexture*>(texture.m_device.get());
            Create(texture, *found);
        }
        // The end is exclusive: rows 10 to 14 upload four rows, starting at pixel 10 * width. The
        // range is then emptied so that the next call uploads nothing.
        if (texture.m_changedRows.first < texture.m_changedRows.end) {
            int first = texture.m_changedRows.first, count = texture.m_changedRows.end - first;
            glBindTexture(GL_TEXTURE_2D, found->id);
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.m_width, count, GL_RGBA, GL_UNSIGNED_BYTE,
                            texture.m_pixels.data() + static_cast<size_t>(first) * texture.m_width);
            texture.m_changedRows = {};
        }
        return *found;
    }

    void Create(Texture& texture, GlTexture& made) {
        auto* target = As<RenderTarget>(&texture);
        glGenTextures(1, &made.id);
        glBindTexture(GL_TEXTURE_2D, made.id);
        bool isHalfFloat = target && target->Format() == TargetFormat::HighRange && m_hasHalfFloat;
        // Storage made this way keeps its size and format for good. It has one level, which
        // suffices because SetSampling uses no mipmap filters.
        glTexStorage2D(GL_TEXTURE_2D, 1, isHalfFloat ? GL_RGBA16F : GL_RGBA8, texture.m_width, texture.m_height);
        SetSampling(made, texture.filter, texture.wrap);
        if (!target) {
            texture.Pixels();  // it may have been loaded while nothing was drawn
            // Marks all rows as changed, and Prepare uploads them right after this returns.
            texture.m_changedRows = {0, texture.m_height};
            return;
        }
        // It may be made in the middle of a draw into another one, which reads it.
        GLint current = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &current);
        glGenFramebuffers(1, &made.framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, made.framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, made.id, 0);
        if (target->DepthBits() > 0) {
            // Exactly 24 bits bring a stencil along; any other number above zero gives 16 bits of
            // depth without one.
            bool hasStencil = target->DepthBits() == 24;
            made.depthAttachment = hasStencil ? GL_DEPTH_STENCIL_ATTACHMENT : GL_DEPTH_ATTACHMENT;
            glGenRenderbuffers(1, &made.ownDepth);
            glBindRenderbuffer(GL_RENDERBUFFER, made.ownDepth);
            glRenderbufferStorage(GL_RENDERBUFFER, hasStencil ? GL_DEPTH24_STENCIL8 : GL_DEPTH_COMPONENT16,
                                  texture.m_width, texture.m_height);
            AttachDepth(made, made);
        }
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            Log::Error("The device can't draw into a target of {0} by {1}", texture.m_width, texture.m_height);
        // Fresh storage has undefined contents, so a clear is left waiting for the first draw or
        // read.
        made.awaitedColor = Color::Clear();
        made.isDepthAwaited = target->DepthBits() > 0;
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(current));
    }

    static void AttachDepth(GlTexture& to, const GlTexture& from) {
        // Takes off both depth and stencil first. Otherwise a change from a buffer with stencil to
        // one without would leave the old stencil attached. The framebuffer of "to" has to be
        // bound.
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, 0);
        if (from.ownDepth)
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, from.depthAttachment, GL_RENDERBUFFER, from.ownDepth);
        to.attachedDepth = from.ownDepth;
    }

    // Works on the texture that is bound to the active unit, so the caller has to bind it first.
    static void SetSampling(GlTexture& texture, TextureFilter filter, TextureWrap wrap) {
        GLint glFilter = filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
        GLint glWrap = wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, glFilter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, glFilter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, glWrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, glWrap);
        texture.filter = filter;
        texture.wrap = wrap;
    }

    GlVertices& Prepare(Mesh& mesh) {
        auto* found = Usable<GlVertices>(mesh);
        if (found && !mesh.m_isChanged) return *found;
        if (!found) {
            mesh.m_device = std::make_unique<GlVertices>();
            found = static_cast<GlVertices*>(mesh.m_device.get());
        }
        std::vector<int> indices;
        // Vertices may have been taken away since the triangles were set.
        auto last = static_cast<int>(mesh.m_vertices.size()) - 1;
        // The triangles of all submeshes lie one after another in a single buffer: if the first
        // has 6 indices, the second begins at 6, and a call's firstIndex has to count that way.
        // Indices past the end are pulled back to the last vertex: with four vertices left, 7
        // becomes 3.
        for (int i = 0; i < mesh.SubMeshCount(); ++i)
            for (int index : mesh.Triangles(i)) indices.push_back(std::min(index, last));
        found->Fill(mesh.m_vertices, indices, GL_DYNAMIC_DRAW);
        mesh.m_isChanged = false;
        return *found;
    }

    static GlProgram& Prepare(Shader& shader, const Material& material, int pass) {
        auto* found = Usable<GlShader>(shader);
        if (!found) {
            shader.m_device = std::make_unique<GlShader>();
            found = static_cast<GlShader*>(shader.m_device.get());
        }
        // The pass sits from bit 48 up and keyword number i in bit i, so pass 1 with keywords 0
        // and 2 has the key 2^48 + 5. That leaves room for 48 keywords. Keywords of the material
        // that the shader doesn't list make no new program.
        uint64_t key = static_cast<uint64_t>(pass) << 48;
        for (size_t i = 0; i < shader.keywords.size(); ++i)
            if (material.IsKeywordEnabled(shader.keywords[i])) key |= uint64_t{1} << i;
        // A failed program stays in the map with id 0, so it is neither compiled nor logged again
        // at each draw. Entries of a std::map don't move, so the returned reference stays valid
        // when others are added.
        auto [program, isNew] = found->programs.try_emplace(key);
        if (isNew) {
            std::vector<std::string> keywords;
            for (size_t i = 0; i < shader.keywords.size(); ++i)
                if (key >> i & 1) keywords.push_back(shader.keywords[i]);
            program->second = MakeProgram(shader, shader.passes[pass], keywords);
        }
        return program->second;
    }

    void SetUniforms(const GlProgram& program, const ValueSearch& values) {
        // Sent when no place has a value. Programs keep their uniforms between draws, so leaving
        // one out would show the value of an earlier draw.
        static constexpr Vector4 kNothing;
        // Counts samplers only, so textures take units 0, 1, 2 and so on without gaps.
        GLint unit = 0;
        for (const GlUniform& uniform : program.uniforms) {
            if (uniform.type == GL_SAMPLER_2D) {
                BindTexture(uniform.location, unit++, values.FindTexture(uniform.property));
                continue;
            }
            const PropertyValues::Entry* entry = values.Find(uniform.property);
            // The calls below read up to four floats from here on, so the vector's components have
            // to lie one after another.
            const float* numbers = entry ? &entry->numbers.x : &kNothing.x;
            switch (uniform.type) {
                case GL_FLOAT: glUniform1fv(uniform.location, 1, numbers); break;
                case GL_FLOAT_VEC2: glUniform2fv(uniform.location, 1, numbers); break;
                case GL_FLOAT_VEC3: glUniform3fv(uniform.location, 1, numbers); break;
                case GL_FLOAT_VEC4: glUniform4fv(uniform.location, 1, numbers); break;
                default: break;
            }
        }
    }

    void BindTexture(GLint location, GLint unit, Texture* texture) {
        // What is drawn into can't be read at the same time.
        if (!texture || texture == m_target) texture = Texture::Black();
        // Comes before Prepare, which may bind the texture to upload it. On the unit still active
        // from before, that would push out the texture bound there.
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
        GlTexture& prepared = Prepare(*texture);
        ClearAwaited(*texture, prepared);
        // Needed even after Prepare, which binds nothing if the texture is up to date. SetSampling
        // below relies on this binding.
        glBindTexture(GL_TEXTURE_2D, prepared.id);
        if (prepared.filter != texture->filter || prepared.wrap != texture->wrap)
            SetSampling(prepared, texture->filter, texture->wrap);
        glUniform1i(location, unit);
    }

    // Sets all of the pass's state anew, so nothing from the previous draw shows through.
    static void SetState(const ShaderPass& pass, const ValueSearch& values) {
        SetBlend(pass.blend);
        // Channels are matched as lower-case letters: "rgb" leaves the target's alpha alone, and
        // an empty mask writes no color.
        auto has = [&](char channel) { return pass.colorMask.find(channel) != std::string::npos; };
        glColorMask(has('r'), has('g'), has('b'), has('a'));
        // GL writes no depth while the test is off, so a pass that passes always but writes depth
        // needs it on.
        pass.depthTest == CompareMode::Always && !pass.depthWrite ? glDisable(GL_DEPTH_TEST) : glEnable(GL_DEPTH_TEST);
        glDepthFunc(GlCompare(pass.depthTest));
        glDepthMask(pass.depthWrite);
        // Such a pass neither rejects pixels nor changes the stencil, so the rest can be skipped.
        if (pass.stencilTest == CompareMode::Always && pass.stencilAction == StencilAction::Keep)
            return glDisable(GL_STENCIL_TEST);
        constexpr GLenum kActions[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR, GL_DECR, GL_INVERT};
        glEnable(GL_STENCIL_TEST);
        glStencilMask(0xff);
        glStencilFunc(GlCompare(pass.stencilTest), StencilValue(pass, values), 0xff);
        // The action applies only where both stencil and depth test pass; a pixel that fails
        // either keeps its stencil.
        glStencilOp(GL_KEEP, GL_KEEP, kActions[static_cast<int>(pass.stencilAction)]);
    }

    // The text is either a number, such as "5", or the name of a property that holds it. Fractions
    // are cut off, so 2.9 becomes 2, and a property without a value counts as 0.
    static GLint StencilValue(const ShaderPass& pass, const ValueSearch& values) {
        int number = 0;
        const std::string& text = pass.stencilValue;
        if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc()) return number;
        const PropertyValues::Entry* entry = values.Find(text);
        return entry ? static_cast<GLint>(entry->numbers.x) : 0;
    }

    bool m_hasHalfFloat = false;
    // Not owned: the targets have to live as long as they are cleared or drawn into.
    RenderTarget* m_target = nullptr;
    RenderTarget* m_depthOwner = nullptr;
    // Kept so that ClearAwaited can restore the scissor after widening it.
    PixelArea m_area;
    Matrix4 m_viewProjection;
    GlVertices m_stream;
};

std::unique_ptr<Device> NewGlesDevice() {
    GLint major = 0;
    // Contexts before 3.0 don't know this query and leave the number untouched, so it stays 0 and
    // the check below fails.
    glGetIntegerv(GL_MAJOR_VERSION, &major);
    if (major >= 3) return std::make_unique<GlesDevice>();
    Log::Error("The graphics driver has no OpenGL ES 3.0");
    return nullptr;
}
