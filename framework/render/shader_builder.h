// Writes the shader that a drawing state stands for. Drawing itself needs none of them, since the host's one program
// does what all of them do: they are what a caller's own shader starts from.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "framework/render/material_bits.h"
#include "framework/render/shader.h"

namespace tovan::orrin::graphics {

class ShaderBuilder {
public:
    /// A choice between flags. Each way from the root to a leaf, with one flag of each node, gives a set of bits.
    class Node {
    public:
        explicit Node(std::vector<uint32_t> flags = {});  // none: the one flag 0
        Node(const Node& other);                          // with copies of all below it
        Node& operator=(const Node&) = delete;
        static Node New(std::vector<uint32_t> flags) { return Node(std::move(flags)); }
        Node Clone() const { return *this; }

        // These two return the new last child.
        Node& Add(std::initializer_list<uint32_t> flags) { return Add(Node(flags)); }
        Node& Add(const Node& node);
        Node& Add(const std::vector<Node>& nodes);  // in place of the children; returns this one
        Node& Top() { return Parent ? Parent->Top() : *this; }
        std::set<uint32_t> GetVariants(uint32_t flag) const;  // each of them with `flag` added

        Node* Parent = nullptr;
        std::vector<uint32_t> Flags;
        std::vector<std::unique_ptr<Node>> Nodes;
    };

    /// Of Graphics::GetMaterialRequest, or filled by hand.
    void Init(const MaterialRequest& request, bool clearDepth = false, bool clearColor = false,
              bool clearStencil = false);

    uint32_t GetNameId() const { return nameId_; }
    std::string GetName() const { return MaterialBits::GetName(nameId_); }
    /// A tint comes in the uniforms `_BlendColor` and `_BlendAlpha`.
    std::string GetCode() const { return GetCode(nameId_); }
    static std::string GetCode(uint32_t nameId);
    std::shared_ptr<Shader> ToShader() const;  // compiled now, and not registered

    bool Equals(std::string_view name) const { return GetName() == name; }
    bool Equals(const Shader& shader) const { return Equals(shader.GetName()); }

    /// For developers: every variant as a file in the data folder, under the name that ShaderManager looks for.
    static void OutputShaders() { OutputShaders(GetTree(), 0); }
    static void OutputShaders(const Node& node, uint32_t flag);
    static Node GetTree();  // of every variant

private:
    uint32_t nameId_ = 0;
};

}  // namespace tovan::orrin::graphics
