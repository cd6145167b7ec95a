using Common;
using Engine;

namespace Client;

/// <summary>The tile of a skin, or of a toy's default look.</summary>
public sealed class SkinUnit : Component
{
    public Toggle? myBtn;
    public Image myImage;

    /// <summary>The price, which is hidden if the player owns the skin.</summary>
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
