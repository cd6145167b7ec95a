using Common;

namespace Client;

/// <summary>
/// A patch of grass that is an object of the map. Characters that hide in it turn translucent or invisible, but the grass never changes.
/// </summary>
public sealed class Grass : MyGameObject
{
    public MyGrassInfo myGrassInfo;

    public override int myClassId => myGrassInfo.ClassId;

    public void Enter(CharacterEntity entity) => GrassManager.Instance?.Enter(entity, this);
    public void Leave(CharacterEntity entity) => GrassManager.Instance?.Leave(entity, this);
}
