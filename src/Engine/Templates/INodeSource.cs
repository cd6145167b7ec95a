namespace Engine;

/// <summary>
/// A component that creates objects below its own, as a model does for its nodes. If a template contains a child with the name of such an
/// object, at any depth, the child changes this object. Otherwise a new object is created.
/// </summary>
public interface INodeSource
{
    /// <summary>Creates the objects below the component's own object. Called when a template is built.</summary>
    void AddNodes();
}
