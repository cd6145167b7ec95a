using Engine;

namespace Client;

/// <summary>A bubble with any content beside somebody's head. It pops up, and goes by itself.</summary>
public sealed class BubbleDialog : Component
{
    /// <summary>No bubble stands nearer to the right edge of the screen.</summary>
    const float Margin = 130;

    public AttachToObjUI myAttachUI;

    /// <summary>Is as large as what it holds.</summary>
    public FreeSizeWrap myFreeSizeWrap;
    public SceneObject mySlot;

    /// <summary>Points to whoever feels it: it is turned over when the bubble stands at his left.</summary>
    public SceneObject? myTail;

    /// <summary>Seconds.</summary>
    public float myDestroyTime = 2;

    /// <param name="content">A template, or with <paramref name="instantiate"/> false an object that the bubble takes.</param>
    public void Init(SceneObject content, SceneObject speaker, bool instantiate)
    {
        var shown = instantiate ? UIUtils.Instantiate(content, mySlot) : UIUtils.Attach(content, mySlot);
        myFreeSizeWrap.myChild = shown;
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
