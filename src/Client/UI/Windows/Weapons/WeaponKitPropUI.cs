/*
 * Init turns the ids of a weapon's kits into infos, and Show sums their properties by key into one
 * text each.
 */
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
        // OfType drops the nulls that Find returns for ids without a kit.
        Show(worn.Select(WeaponKitInfo.Find).OfType<WeaponKitInfo>());
    }

    public void Show(IEnumerable<WeaponKitInfo> kits)
    {
        var props = kits.SelectMany(static kit => kit.Props ?? []).GroupBy(static prop => prop.Key, static prop => prop.Value);
        // Values of 5 and 3 under one key become a single text with 8.
        myTexts.Fill([.. props], NewText, static (text, prop) => text.Init(prop.Key, prop.Sum()));
    }

    WeaponKitProp NewText() => myTextPrefab.Obj.Copy<WeaponKitProp>(myGrid);
}
