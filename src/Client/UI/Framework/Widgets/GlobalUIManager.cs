using System.Collections;
using Base;
using Engine;

namespace Client;

/// <summary>Holds the materials that elements share, and lifts single elements out of their surroundings.</summary>
public sealed class GlobalUIManager : Component
{
    readonly MaterialSwap materials = new();
    readonly HashSet<SceneObject> focused = [];
    FocusMask? myFocusMask;
    Routine? blinking;

    public static GlobalUIManager? Instance { get; private set; }

    public Material myGrayMat = new("UI/Grey"), myGrayFontMat = new("UI/Grey");
    public Material myFocusImageMat = new("UI/Focus"), myFocusFontMat = new("UI/Focus");

    /// <summary>Darkens everything but the element in focus.</summary>
    public SceneObject myFocusPrefab;

    /// <summary>How much brightness a blinking element gains in a second.</summary>
    public float myBlinkSpeed = 1;
    public float myBlinkAddMax = 0.5f;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Lets an element blink and darkens what is around it.</summary>
    public void FocusUI(SceneObject target)
    {
        focused.Add(target);
        materials.Apply(target.FindAllInChildren<Element>(inactiveToo: true), element => element switch
        {
            Text => myFocusFontMat,
            Image or RawImage => myFocusImageMat,
            _ => element.Material,
        });
        if (target.FindInParents<Canvas>() is not { } root)
        {
            Loop.Log.Error("FocusUI Error Canvas Null:" + target.Name);
            return;
        }
        if (!myFocusMask.IsAlive()) myFocusMask = myFocusPrefab.Copy<FocusMask>(root.Obj);
        var mask = myFocusMask.Obj;
        mask.Parent = root.Obj;
        mask.SiblingIndex = root.Obj.Children.Count - 1;
        myFocusMask.Hole = target;
        mask.Active = true;
        blinking?.Stop();
        blinking = Run(Blink());
    }

    /// <summary>Does nothing to an element that isn't in focus.</summary>
    public void UnfocusUI(SceneObject target)
    {
        if (!focused.Remove(target)) return;
        materials.Restore(target.FindAllInChildren<Element>(inactiveToo: true));
        // Another may have come into focus meanwhile.
        if (!myFocusMask.IsAlive() || myFocusMask.Hole != target) return;
        myFocusMask.Obj.Active = false;
        blinking?.Stop();
    }

    IEnumerator Blink()
    {
        for (float added = 0, way = 1; ; added += Time.Delta * myBlinkSpeed * way)
        {
            if (added > myBlinkAddMax) way = -1;
            else if (added < 0) way = 1;
            var colour = new Colour(added, added, added, 0);
            myFocusImageMat.SetColour("_AddColor", colour);
            myFocusFontMat.SetColour("_AddColor", colour);
            yield return null;
        }
    }
}
