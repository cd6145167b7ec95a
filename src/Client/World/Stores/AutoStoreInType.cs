using Common;
using Engine;

namespace Client;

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
