namespace Engine;

/// <summary>
/// A component that creates objects below its own, as a model does for its nodes. When a template names a child, it refers to one of
/// these objects at any depth; a new one is created only if there is none.
/// </summary>
public interface INodeSource
{
    /// <summary>Creates the objects below the component's own object. Called when a template is built.</summary>
    void AddNodes();
}
