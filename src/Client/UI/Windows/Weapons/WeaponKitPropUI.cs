using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>What all kits of a weapon do together, in a player's words.</summary>
public sealed class WeaponKitPropUI : Component
{
    public WeaponKitProp myTextPrefab;
    public SceneObject myGrid;

    readonly List<WeaponKitProp> myTexts = [];

    public void Init(int weaponId) => Show((MeManager.MainPlayer!.GetWearedKitsByWeapon(weaponId) ?? []).Select(WeaponKitManager.Instance.GetInfo).OfType<WeaponKitInfo>());

    public void Show(IEnumerable<WeaponKitInfo> kits)
    {
        var sums = kits.SelectMany(static kit => kit.Props ?? []).GroupBy(static prop => prop.Key, static prop => prop.Value).ToList();
        while (myTexts.Count < sums.Count) myTexts.Add(myTextPrefab.Obj.Copy<WeaponKitProp>(myGrid));
        for (var i = 0; i < myTexts.Count; i++)
        {
            myTexts[i].Obj.Active = i < sums.Count;
            if (i < sums.Count) myTexts[i].Init(sums[i].Key, sums[i].Sum());
        }
    }
}

public sealed class WeaponKitProp : Component
{
    /// <summary>So much stands for one, or for a hundred of a hundred.</summary>
    const float Whole = Formula.FLOAT_SCALE;

    public Text myName, myValue;

    public void Init(PropType type, int value)
    {
        myName.Content = LanguageManager.Instance.GetText($"prop_{type}");
        // Most change something by a share, some add points, and those are either plain or in fixed point.
        var (amount, unit) = $"{type}".EndsWith("Scale", StringComparison.Ordinal) ? (value / Whole * 100, "%")
            : (Math.Abs(value) >= Whole ? value / Whole : value, "");
        myValue.Content = amount.ToString("+0.#;-0.#", CultureInfo.InvariantCulture) + unit;
    }
}
