using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>A speech bubble beside somebody's head, as large as his words.</summary>
[LateOrder(61)]
public sealed class AttachExpMessageUI : Component
{
    /// <summary>Longer lines wrap.</summary>
    const float MaxWidth = 230;

    /// <summary>Stands that speak are lower than toys, and one shall not look for them behind.</summary>
    const float ThingSinkDepth = 0.55f;

    public Text myText;
    public SceneObject myBG;
    public AttachToObjUI myAttach;

    /// <summary>How much larger the bubble is than its words.</summary>
    public Vector2 myBGOffset;

    /// <summary>Seconds.</summary>
    public float myDelayDestroyTime { get; set; }

    public string Message => myText.Content;

    public void Init(SceneObject speaker, string message)
    {
        myAttach.myAttachObject = speaker;
        myAttach.mySinkDepth = speaker.Get<MyCharacter>() == null ? ThingSinkDepth : 0;
        myText.Content = message;
        myBG.Area!.Resize(myText.Measure(MaxWidth) + myBGOffset);
        this.StopRoutines();
        Run(DelayDestroy());
        myAttach.UpdatePosition();
    }

    /// <summary>After it has followed whoever speaks.</summary>
    protected override void LateFrame()
    {
        var (place, area) = (myBG.Position, myBG.Area!);
        var drop = LabelObstacle.Drop(place.X + area.Min.X, place.X + area.Max.X, place.Y + area.Min.Y, place.Y + area.Max.Y);
        if (drop > 0) myAttach.Obj.Position = myAttach.Obj.Position with { Y = myAttach.Obj.Position.Y - drop };
    }

    IEnumerator DelayDestroy()
    {
        yield return Wait.Seconds(myDelayDestroyTime);
        Obj.Destroy();
    }
}
