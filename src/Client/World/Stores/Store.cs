using Common;
using Engine;

namespace Client;

/// <summary>A store in a match. The server decides on each sale.</summary>
public abstract class Store : MyGameObject
{
    /// <summary>Turned towards the camera, so that the goods are visible wherever the store stands.</summary>
    public SceneObject? myFront;

    public override void DoStart()
    {
        base.DoStart();
        myFront?.Rotation = Base.Space.Rotation(0, FollowCameraController.Instance?.mySetting.yaw ?? 180, 0);
    }

    /// <summary>Called when a character has bought something.</summary>
    public virtual void Buy(MyCharacter character, int goodsId) { }
}

/// <summary>Offers goods from a catalogue. The store's colour shows whether it serves the player's side.</summary>
public sealed class AutoStoreInType : AutoStore
{
    public Renderer[] myRenderer = [];

    public AutoStoreInTypeEntity? myStoreInTypeEntity => myEntity as AutoStoreInTypeEntity;

    protected override void HandleOnCharacterUpdated(MyCharacter? preChar, MyCharacter? postChar)
    {
        base.HandleOnCharacterUpdated(preChar, postChar);
        if (postChar == null) return;
        var colour = myStoreEntity!.StoreInfo.Faction == MeManager.Faction ? myEnableColor : myDisableColor;
        foreach (var renderer in myRenderer)
            if (renderer.Material is { } material) material.SetColour("_TintColor", colour.WithAlpha(material.GetColour("_TintColor").A));
    }
}
