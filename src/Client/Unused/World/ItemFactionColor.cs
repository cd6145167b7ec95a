/*
 * Chooses the colour once, after the item's object has started; if no character threw the item,
 * the material keeps its colour.
 */
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Colours an item by the side of the character that has thrown it.</summary>
public sealed class ItemFactionColor : MyGameObjectComponent
{
    public Colour myFriendColor, myEnermyColor;
    public Renderer myRenderer;

    protected override void StartImpl()
    {
        base.StartImpl();
        if (myGameObject.myEntity is not ItemEntity { SourceInfo: { } source }) return;
        if (MeManager.MainGame?.GetEntity(source.Id) is not CharacterEntity thrower) return;
        // Without a main character, the comparison fails and the item gets the enemy colour.
        var isFriend = thrower.Faction == MeManager.MainCharacterEntity?.Faction;
        myRenderer.Material?.SetColour("_Color", isFriend ? myFriendColor : myEnermyColor);
    }
}
