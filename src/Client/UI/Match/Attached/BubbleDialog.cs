using Engine;

namespace Client;

/// <summary>A bubble with arbitrary content beside a speaker's head. It disappears automatically.</summary>
public sealed class BubbleDialog : Component
{
    /// <summary>A bubble closer than this to the right edge of the screen moves to the speaker's left.</summary>
    const float Margin = 130;

    public AttachToObjUI myAttachUI;

    /// <summary>Fits the bubble to its content.</summary>
    public FreeSizeWrap myFreeSizeWrap;
    public SceneObject mySlot;

    /// <summary>Points to the speaker. Mirrored when the bubble is on the speaker's left.</summary>
    public SceneObject? myTail;

    /// <summary>Lifetime in seconds.</summary>
    public float myDestroyTime = 2;

    /// <param name="content">A template to copy or, if <paramref name="instantiate"/> is false, an object to move into the bubble.</param>
    public void Init(SceneObject content, SceneObject speaker, bool instantiate)
    {
        var child = instantiate ? UIUtils.Instantiate(content, mySlot) : UIUtils.Attach(content, mySlot);
        myFreeSizeWrap.myChild = child;
        myFreeSizeWrap.ResizeTree();
        myAttachUI.myAttachObject = speaker;
        myAttachUI.UpdatePosition();
        if (Obj.LocalPosition.X > Obj.Parent!.Area!.Max.X - Margin) FlipToLeft();
        Obj.Destroy(myDestroyTime);
    }

    void FlipToLeft()
    {
        myAttachUI.myOffset.X *= -1;
        myAttachUI.UpdatePosition();
        if (myTail == null) return;
        myTail.LocalPosition = myTail.LocalPosition with { X = -myTail.LocalPosition.X };
        myTail.LocalScale = new(-1, 1, 1);
    }
}
