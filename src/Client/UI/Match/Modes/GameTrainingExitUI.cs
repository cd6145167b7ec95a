namespace Client;

/// <summary>Points to the exit while it is out of view.</summary>
public sealed class GameTrainingExitUI : ScreenSideUI
{
    protected override void WhenStarted() =>
        myFollow = GameObjectManager.Instance?.myObjectList.OfType<Exit>().FirstOrDefault()?.Obj;
}
