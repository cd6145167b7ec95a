using System.Collections;
using Engine;

namespace Client;

/// <summary>Fires as soon as the scene shows the match.</summary>
public sealed class GameStartEvent : GuideEventBase
{
    protected override void StartImpl()
    {
        if (MyGame.Instance is not { } game) return;
        if (game.myInited) Fire();
        else this.Listen(game, nameof(game.OnInit), Fire);
    }
}

/// <summary>Fires when an object exists or, with <c>myDissappear</c>, when it is gone.</summary>
public sealed class WaitObjEvent : GuideEventBase
{
    public string myPath = "";
    public bool myDissappear;

    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        while (GuideManager.Find(myPath).IsAlive() == myDissappear) yield return null;
        Fire();
    }
}
