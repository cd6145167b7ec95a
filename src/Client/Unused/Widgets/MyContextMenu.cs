using System.Numerics;
using Engine;

namespace Client;

/// <summary>Lifts an element of a list into a menu above the list and puts it back when the menu closes.</summary>
public class MyContextMenu : Component
{
    /// <summary>Where the lifted element goes.</summary>
    public SceneObject mySlot;

    SceneObject? myGo, myTmpGo;

    public virtual void Show(SceneObject go)
    {
        Obj.Active = true;
        // Keeps the place among the siblings, and in a list that goes on scrolling.
        myTmpGo = new SceneObject("tmpObj", go.Parent);
        myTmpGo.Add<LayoutItem>();
        myTmpGo.Area!.SizeDelta = go.Area!.Size;
        myTmpGo.Position = go.Position;
        myTmpGo.SiblingIndex = go.SiblingIndex;
        Obj.Position = myTmpGo.Position;
        myGo = go;
        go.Parent = mySlot;
        (go.LocalPosition, go.LocalScale) = (Vector3.Zero, Vector3.One);
    }

    public virtual void Hide()
    {
        if (!myTmpGo.IsAlive()) return;
        if (myGo.IsAlive())
        {
            myGo.Parent = myTmpGo.Parent;
            myGo.Position = myTmpGo.Position;
            myGo.SiblingIndex = myTmpGo.SiblingIndex;
            myGo.LocalScale = Vector3.One;
        }
        myGo = null;
        myTmpGo.DestroyNow();
        myTmpGo = null;
        Obj.Active = false;
    }

    public bool IsLifted(SceneObject go) => myGo == go;

    protected override void LateFrame()
    {
        if (myTmpGo.IsAlive()) Obj.Position = myTmpGo.Position;
    }
}

/// <summary>A click lifts its element into a menu, and another puts it back.</summary>
public sealed class ContextMenuToggle : Component, INeedsArea, IPointerClick
{
    public MyContextMenu myMenu;

    public void PointerClicked(PointerEvent pointer)
    {
        var isLifted = myMenu.IsLifted(Obj);
        myMenu.Hide();
        if (!isLifted) myMenu.Show(Obj);
    }
}
