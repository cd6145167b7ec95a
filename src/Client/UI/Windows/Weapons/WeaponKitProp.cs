using System.Globalization;
using Common;
using Engine;

namespace Client;

public sealed class WeaponKitProp : Component
{
    /// <summary>The stored value that represents 1, or 100 %.</summary>
    const float FixedPointScale = Formula.FLOAT_SCALE;

    public Text myName, myValue;

    public void Init(PropType type, int value)
    {
        myName.Content = LanguageManager.Instance.GetText($"prop_{type}");
        var isPercentage = $"{type}".EndsWith("Scale", StringComparison.Ordinal);
        myValue.Content = isPercentage ? FormatSigned(value / FixedPointScale * 100) + "%" : FormatSigned(FromFixedPoint(value));
    }

    /// <summary>Converts a value that is stored either as it is or multiplied by <see cref="FixedPointScale"/>.</summary>
    static float FromFixedPoint(int value) => Math.Abs(value) >= FixedPointScale ? value / FixedPointScale : value;

    static string FormatSigned(float amount) => amount.ToString("+0.#;-0.#", CultureInfo.InvariantCulture);
}
