using Engine;

namespace Client;

/// <summary>Gives elements other materials for a while and remembers what they had.</summary>
sealed class MaterialSwap
{
    readonly Dictionary<Element, Material?> before = [];

    public void Put(IEnumerable<Element> elements, Func<Element, Material?> material)
    {
        foreach (var element in elements)
        {
            before.TryAdd(element, element.Material);
            element.Material = material(element);
        }
    }

    /// <summary>Elements that came meanwhile get the usual material.</summary>
    public void TakeBack(IEnumerable<Element> elements)
    {
        foreach (var element in elements)
        {
            before.Remove(element, out var old);
            element.Material = old;
        }
    }
}
