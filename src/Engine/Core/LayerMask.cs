/*
 * Keeps layer n in bit n of a uint, so tests and changes are single bit operations. Text goes
 * through Layers, which turns names into numbers: "Default,UI" gives 1 | 2 = 3.
 */
using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A set of layers, one bit each. Templates write it as names separated by commas, or as "all".</summary>
public readonly record struct LayerMask(uint Bits) : IParsable<LayerMask>
{
    public static readonly LayerMask All = new(uint.MaxValue), None = new(0);

    public bool Has(int layer) => (Bits >> layer & 1) != 0;
    public LayerMask With(int layer) => new(Bits | 1u << layer);
    public LayerMask Without(int layer) => new(Bits & ~(1u << layer));

    public static implicit operator LayerMask(uint bits) => new(bits);
    public static implicit operator uint(LayerMask mask) => mask.Bits;

    /// <summary>
    /// A name that Layers doesn't know yet is added there, so parsing can use up a layer number.
    /// </summary>
    public static LayerMask Parse(string s, IFormatProvider? provider = null) =>
        s == "all" ? All : Layers.Mask(Values.SplitItems(s));

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out LayerMask result)
    {
        result = s == null ? None : Parse(s);
        return s != null;
    }
}
