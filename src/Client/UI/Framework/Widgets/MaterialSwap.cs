using Engine;

namespace Client;

/// <summary>Gives elements other materials for a while and remembers what they had.</summary>
sealed class MaterialSwap
{
    readonly Dictionary<Element, Material?> originalMaterials = [];

    public void Apply(IEnumerable<Element> elements, Func<Element, Material?> material)
    {
        foreach (var element in elements)
        {
            originalMaterials.TryAdd(element, element.Material);
            element.Material = material(element);
        }
    }

    /// <summary>Elements that came meanwhile get the usual material.</summary>
    public void Restore(IEnumerable<Element> elements)
    {
        foreach (var element in elements)
        {
            originalMaterials.Remove(element, out var old);
            element.Material = old;
        }
    }
}
