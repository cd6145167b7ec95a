using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>A speech bubble beside a speaker's head, sized to fit its text.</summary>
[LateOrder(61)]
public sealed class AttachExpMessageUI : Component
{
    /// <summary>Longer lines wrap.</summary>
    const float MaxWidth = 230;

    /// <summary>
    /// How much lower a bubble hangs over an object such as a shop stand, which is lower than a toy. Otherwise, the bubble would seem to
    /// belong to something behind the object.
    /// </summary>
    const float ObjectSinkDepth = 0.55f;

    public Text myText;
    public SceneObject myBG;
    public AttachToObjUI myAttach;

    /// <summary>How much larger the bubble is than its text.</summary>
    public Vector2 myBGOffset;

    /// <summary>Lifetime in seconds.</summary>
    public float myDelayDestroyTime { get; set; }

    public string Message => myText.Content;

    public void Init(SceneObject speaker, string message)
    {
        myAttach.myAttachObject = speaker;
        myAttach.mySinkDepth = speaker.Get<MyCharacter>() == null ? ObjectSinkDepth : 0;
        myText.Content = message;
        myBG.Area!.Resize(myText.Measure(MaxWidth) + myBGOffset);
        this.StopRoutines();
        Run(DelayDestroy());
        myAttach.UpdatePosition();
    }

    /// <summary>
    /// Moves the bubble below any <see cref="LabelObstacle"/>. Runs after <see cref="myAttach"/> has followed the speaker.
    /// </summary>
    protected override void LateFrame()
    {
        var (position, area) = (myBG.Position, myBG.Area!);
        var drop = LabelObstacle.GetDrop(
            position.X + area.Min.X, position.X + area.Max.X, position.Y + area.Min.Y, position.Y + area.Max.Y);
        if (drop > 0) myAttach.Obj.Position = myAttach.Obj.Position with { Y = myAttach.Obj.Position.Y - drop };
    }

    IEnumerator DelayDestroy()
    {
        yield return Wait.Seconds(myDelayDestroyTime);
        Obj.Destroy();
    }
}
