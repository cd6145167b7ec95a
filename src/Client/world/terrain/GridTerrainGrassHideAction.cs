using Common;

namespace Client;

/// <summary>A character stands in tall grass: the cell decides who sees him. It lasts until the server ends it.</summary>
public sealed class GridTerrainGrassHideAction : CharacterAction
{
    GridTerrainGrassEntity? myGrass;

    protected override void StartImpl()
    {
        base.StartImpl();
        if (MeManager.MainGame?.GridTerrain?.GetTerrain(((GridTerrainGrassHideActionEntity)myEntity).Grid) is GridTerrainGrassEntity grass)
        {
            myGrass = grass;
            grass.Enter(myCharacter!.myCharacterEntity!);
        }
        myCharacter!.SetCircleNodeVisible(false, CircleNodeVisibleFlag.GRASS);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        ClearOnDestroy();
        myCharacter!.SetCircleNodeVisible(true, CircleNodeVisibleFlag.GRASS);
    }

    public override void ClearOnDestroy() => myGrass?.Leave(myCharacter!.myCharacterEntity!);
}
