namespace Client;

/// <summary>A character stands in tall grass, until the server ends it. Who sees him there stands in the record and in the grass.</summary>
public sealed class GridTerrainGrassHideAction : CharacterAction
{
    protected override void StartImpl() => myCharacter!.SetCircleNodeVisible(false, CircleNodeVisibleFlag.GRASS);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        myCharacter!.SetCircleNodeVisible(true, CircleNodeVisibleFlag.GRASS);
    }
}
