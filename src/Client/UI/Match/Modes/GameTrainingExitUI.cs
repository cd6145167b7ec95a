namespace Client;

/// <summary>Makes the pointer at the edge of the screen point to the exit.</summary>
public sealed class GameTrainingExitUI : GameUIBase
{
    public ScreenSideUI myPointer;

    public override void Init() => myPointer.myFollow = GameObjectManager.Instance!.myObjectList.OfType<Exit>().FirstOrDefault()?.Obj;
}
