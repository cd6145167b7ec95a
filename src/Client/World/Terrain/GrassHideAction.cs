using Common;
using Engine;

namespace Client;

/// <summary>
/// Hides a character's circle shadow while the character is in tall grass. The entities of the character and the grass determine who can
/// see the character.
/// </summary>
public class GridTerrainGrassHideAction : CharacterAction
{
    protected override void StartImpl() => myCharacter!.SetCircleNodeVisible(false, CircleNodeVisibleFlag.GRASS);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        myCharacter!.SetCircleNodeVisible(true, CircleNodeVisibleFlag.GRASS);
    }
}

/// <summary>Runs while a character is in a patch of grass that is an object of the map.</summary>
public sealed class GrassHideAction : GridTerrainGrassHideAction
{
    Grass? myGrass;

    protected override void StartImpl()
    {
        base.StartImpl();
        myGrass = GameObjectManager.Instance?.Find<Grass>(((GrassHideActionEntity)myEntity).GrassId);
        myGrass?.Enter(myCharacter!.myCharacterEntity!);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        Leave();
    }

    public override void ClearOnDestroy() => Leave();

    void Leave()
    {
        if (myGrass.IsAlive()) myGrass.Leave(myCharacter!.myCharacterEntity!);
    }
}
