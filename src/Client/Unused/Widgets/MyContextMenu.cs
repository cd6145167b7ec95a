using System.Numerics;
using Engine;

namespace Client;

/// <summary>Moves an element of a list into a menu above the list, and back when the menu closes.</summary>
public class MyContextMenu : Component
{
    /// <summary>The parent of the element while it is in the menu.</summary>
    public SceneObject mySlot;

    SceneObject? myGo, myTmpGo;

    public virtual void Show(SceneObject go)
    {
        Obj.Active = true;
        // A placeholder keeps the element's place in the list, even while the list is scrolled.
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

/// <summary>Moves its element into a menu when it is clicked, and back at the next click.</summary>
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
