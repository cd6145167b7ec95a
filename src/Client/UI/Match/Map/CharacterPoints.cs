using Common;
using Engine;

namespace Client;

/// <summary>A mini map point for a toy.</summary>
public abstract class MiniMapCharacterPoint : MiniMapObjectPoint
{
    public CharacterEntity? Character { get; protected set; }

    protected override SceneObject? Target => Character?.MyCharacter?.Obj;
}

/// <summary>The point of the player who is currently the richest.</summary>
public sealed class MiniMapMoneyPoint : MiniMapCharacterPoint
{
    public void Init(CharacterEntity? richest) => Character = richest;
}
