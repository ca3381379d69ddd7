/*
 * Splits a frame into three steps that rely on the system's order of calls: input opens the Gui
 * frame before the fingers step, layout arranges the widgets, and drawing turns the view into
 * ImGui draw data for DrawInterface. Drawing returns early until a Graphics system has started, so
 * the ImGui context is not made before then.
 */
#include "runtime/interface/interface.hpp"

#include "runtime/interface/gui.hpp"
#include "runtime/interface/paint.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/interface_draw.hpp"

namespace rt {

// Made with the first picture: without a window nothing of it is needed.
struct Interface::Easel {
    // Stands ahead of the atlas, so that the context is made first and destroyed last.
    struct Context {
        Context() {
            ImGui::CreateContext();
            ImGuiIO& io = ImGui::GetIO();
            io.IniFilename = nullptr;
            io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
        }
        ~Context() { ImGui::DestroyContext(); }
    } context;
    Atlas atlas;
};

// Defaulted here because unique_ptr needs the whole Easel to delete it.
Interface::Interface() = default;
Interface::~Interface() = default;

void Interface::OnInput() {
    Gui::NewFrame();
    fingers_.Step();
}

void Interface::OnLayout() {
    ArrangeAll();
}

void Interface::OnDraw() {
    const auto* graphics = World::Current().FindSystem<Graphics>();
    if (!graphics || !graphics->Started())
        return;
    if (!easel_)
        easel_ = std::make_unique<Easel>();
    for (Control* control : FindAll<Control>())
        control->MoveLook(Time().unscaledDelta);
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    // ImGui wants a step above 0; the controls have already moved by the real time above.
    io.DeltaTime = 1.f / 60;
    const auto view = ViewOfInterface(Seen::Drawn);
    const Cover cover = CoverOf(view);
    for (int attempt = 0; attempt < 2; ++attempt) { // again when the letters' texture ran full on the way
        ImGui::NewFrame();
        Brush brush(*ImGui::GetBackgroundDrawList(), easel_->atlas);
        brush.list.PushTextureID(nullptr);
        Paint(brush, view, cover);
        Gui::Paint(brush);
        brush.list.PopTextureID();
        ImGui::Render();
        if (!easel_->atlas.Restarted())
            break;
    }
    DrawInterface(*ImGui::GetDrawData(), cover.area);
}

} // namespace rt
