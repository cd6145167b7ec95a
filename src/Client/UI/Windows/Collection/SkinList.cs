using Common;
using Engine;

namespace Client;

/// <summary>The player's skins for a toy, one of which is selected.</summary>
public sealed class SkinList : Component
{
    public SkinUnit myUnitPrefab;
    public SceneObject mySlot;

    readonly List<SkinUnit> myUnitList = [];

    /// <summary>Raised with the class id of the newly selected skin.</summary>
    public event Action<int>? OnSelected;

    /// <param name="skinId">The skin that the toy wears. It also determines the toy.</param>
    public void Init(int skinId)
    {
        var toy = RewardInfo.Find(skinId)!.CharacterId;
        var skins = MeManager.MainPlayer!.ActiveCharacterSkinIds.Where(id => RewardInfo.Find(id)?.CharacterId == toy);
        myUnitList.Fill([toy, .. skins], NewUnit, static (unit, id) => unit.Init(id));
        MarkSelected(skinId);
    }

    SkinUnit NewUnit()
    {
        var unit = myUnitPrefab.Obj.Copy<SkinUnit>(mySlot);
        unit.myBtn!.Changed += on =>
        {
            MarkSelected(unit.myClassId);
            // Ignore clicks on the selected skin.
            if (!on) return;
            MeManager.MainPlayer!.NotifyClickCollection(unit.myClassId);
            OnSelected?.Invoke(unit.myClassId);
        };
        return unit;
    }

    void MarkSelected(int skinId)
    {
        foreach (var unit in myUnitList) unit.myBtn!.SetQuietly(unit.myClassId == skinId);
    }
}
