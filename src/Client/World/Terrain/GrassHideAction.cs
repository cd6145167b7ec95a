using Common;
using Engine;

namespace Client;

/// <summary>A character stands in tall grass, until the server ends it. Who sees him there stands in the records of both.</summary>
public class GridTerrainGrassHideAction : CharacterAction
{
    protected override void StartImpl() => myCharacter!.SetCircleNodeVisible(false, CircleNodeVisibleFlag.GRASS);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        myCharacter!.SetCircleNodeVisible(true, CircleNodeVisibleFlag.GRASS);
    }
}

/// <summary>The grass is a patch, which is an object of the map.</summary>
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
