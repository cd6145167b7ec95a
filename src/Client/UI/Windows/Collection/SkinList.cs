using Common;
using Engine;

namespace Client;

/// <summary>A toy in one of its looks.</summary>
public sealed class SkinUnit : Component
{
    public Toggle? myBtn;
    public Image myImage;

    /// <summary>What it costs, or that the player has it.</summary>
    public Text myCost;
    public SceneObject myCostObj, myHasObj;
    public SceneObject? myNewObj;

    public int myClassId { get; private set; }

    public void Init(int classId)
    {
        myClassId = classId;
        myImage.Sprite = SpriteUtils.GetEntitySprite(classId);
        Refresh();
    }

    public void Refresh()
    {
        var player = MeManager.MainPlayer!;
        myHasObj.Active = player.ExistCollection(myClassId);
        myCostObj.Active = !myHasObj.Active;
        myCost.Content = $"{RewardInfo.Find(myClassId)?.Price}";
        myNewObj?.Active = player.IsNewCollection(myClassId);
    }
}

/// <summary>The looks of a toy that the player owns, of which he wears one.</summary>
public sealed class SkinList : Component
{
    public SkinUnit myUnitPrefab;
    public SceneObject mySlot;

    readonly List<SkinUnit> myUnitList = [];

    /// <summary>Tells the class of another look that was chosen.</summary>
    public event Action<int>? OnSelected;

    /// <param name="skinId">The look that the toy wears, which also tells which toy it is.</param>
    public void Init(int skinId)
    {
        var toy = RewardInfo.Find(skinId)!.CharacterId;
        var skins = MeManager.MainPlayer!.ActiveCharacterSkinIds.Where(id => RewardInfo.Find(id)?.CharacterId == toy);
        myUnitList.Fill([toy, .. skins], NewUnit, static (unit, look) => unit.Init(look));
        Mark(skinId);
    }

    SkinUnit NewUnit()
    {
        var unit = myUnitPrefab.Obj.Copy<SkinUnit>(mySlot);
        unit.myBtn!.Changed += on =>
        {
            Mark(unit.myClassId);
            // A second click on the same one changes nothing.
            if (!on) return;
            MeManager.MainPlayer!.NotifyClickCollection(unit.myClassId);
            OnSelected?.Invoke(unit.myClassId);
        };
        return unit;
    }

    void Mark(int skinId)
    {
        foreach (var unit in myUnitList) unit.myBtn!.SetQuietly(unit.myClassId == skinId);
    }
}
