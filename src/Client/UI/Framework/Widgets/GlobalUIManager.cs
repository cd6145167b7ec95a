using System.Collections;
using Base;
using Engine;

namespace Client;

/// <summary>Shared materials of UI elements, and the effect that highlights a single element.</summary>
public sealed class GlobalUIManager : Component
{
    readonly MaterialSwap materials = new();
    readonly HashSet<SceneObject> focusedElements = [];
    FocusMask? myFocusMask;
    Routine? blinkRoutine;

    public static GlobalUIManager? Instance { get; private set; }

    public Material myGrayMat = new("UI/Grey"), myGrayFontMat = new("UI/Grey");
    public Material myFocusImageMat = new("UI/Focus"), myFocusFontMat = new("UI/Focus");

    /// <summary>Template of the mask that darkens everything except the highlighted element.</summary>
    public SceneObject myFocusPrefab;

    /// <summary>Change in brightness of a blinking element per second.</summary>
    public float myBlinkSpeed = 1;
    public float myBlinkAddMax = 0.5f;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Makes an element blink and darkens everything else.</summary>
    public void FocusUI(SceneObject target)
    {
        focusedElements.Add(target);
        materials.Apply(target.FindAllInChildren<Element>(includeInactive: true), element => element switch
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
        blinkRoutine?.Stop();
        blinkRoutine = Run(Blink());
    }

    /// <summary>Ends the highlight of an element. Does nothing if the element isn't highlighted.</summary>
    public void UnfocusUI(SceneObject target)
    {
        if (!focusedElements.Remove(target)) return;
        materials.Restore(target.FindAllInChildren<Element>(includeInactive: true));
        // Keep the mask if another element has been highlighted in the meantime.
        if (!myFocusMask.IsAlive() || myFocusMask.Hole != target) return;
        myFocusMask.Obj.Active = false;
        blinkRoutine?.Stop();
    }

    IEnumerator Blink()
    {
        for (float added = 0, direction = 1; ; added += Time.Delta * myBlinkSpeed * direction)
        {
            if (added > myBlinkAddMax) direction = -1;
            else if (added < 0) direction = 1;
            var colour = new Colour(added, added, added, 0);
            myFocusImageMat.SetColour("_AddColor", colour);
            myFocusFontMat.SetColour("_AddColor", colour);
            yield return null;
        }
    }
}
