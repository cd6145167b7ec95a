using Engine;

namespace Client;

/// <summary>Helper that replaces the materials of elements and restores them later.</summary>
sealed class MaterialSwap
{
    readonly Dictionary<Element, Material?> originalMaterials = [];

    public void Apply(IEnumerable<Element> elements, Func<Element, Material?> getMaterial)
    {
        foreach (var element in elements)
        {
            originalMaterials.TryAdd(element, element.Material);
            element.Material = getMaterial(element);
        }
    }

    /// <summary>Restores the materials. Elements that were added in the meantime get the default material.</summary>
    public void Restore(IEnumerable<Element> elements)
    {
        foreach (var element in elements)
        {
            originalMaterials.Remove(element, out var old);
            element.Material = old;
        }
    }
}
