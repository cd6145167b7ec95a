using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>A list of the combined effects of all kits of a weapon.</summary>
public sealed class WeaponKitPropUI : Component
{
    public WeaponKitProp myTextPrefab;
    public SceneObject myGrid;

    readonly List<WeaponKitProp> myTexts = [];

    public void Init(int weaponId)
    {
        var worn = MeManager.MainPlayer!.GetWearedKitsByWeapon(weaponId) ?? [];
        Show(worn.Select(WeaponKitInfo.Find).OfType<WeaponKitInfo>());
    }

    public void Show(IEnumerable<WeaponKitInfo> kits)
    {
        var props = kits.SelectMany(static kit => kit.Props ?? []).GroupBy(static prop => prop.Key, static prop => prop.Value);
        myTexts.Fill([.. props], NewText, static (text, prop) => text.Init(prop.Key, prop.Sum()));
    }

    WeaponKitProp NewText() => myTextPrefab.Obj.Copy<WeaponKitProp>(myGrid);
}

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
