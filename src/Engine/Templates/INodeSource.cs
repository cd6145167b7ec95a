namespace Engine;

/// <summary>
/// A component that brings objects of its own, as a model brings its nodes. Objects that a template names below it are looked
/// for among them, at any depth, before new ones are made.
/// </summary>
public interface INodeSource
{
    /// <summary>Makes the objects below the component's own object, when a template is built.</summary>
    void AddNodes();
}
