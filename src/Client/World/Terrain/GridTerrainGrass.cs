using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Tall grass on a cell. It turns translucent for players who may look into it, burns, lies as ash and grows back. The same object is used
/// for all of these states.
/// </summary>
public sealed class GridTerrainGrass : MyGridTerrain<MyGridTerrainGrassInfo>, IGrassObject
{
    /// <summary>The effects of catching fire, lying as ash and growing back.</summary>
    public SceneObject? FireTriggerPrefab, AshTriggerPrefab, GrowTriggerPrefab;

    /// <summary>The opacity of translucent grass.</summary>
    public float minAlpha;

    /// <summary>Seconds until burning grass disappears, new grass becomes visible, and ash starts to grow.</summary>
    public float FireTime = 2, VisibleDelay = 1.5f, GrowDelay;

    public Colour myColor = Colour.White;
    public float myFadeSpeed = 2;

    readonly List<Routine> growthRoutines = [];
    List<Renderer> myRenderers = [];
    RendererFader fader;
    Routine? myFadeCoroutine;
    SceneObject? myAshTrigger;
    bool myFade;

    public GridTerrainGrass() => CanDestroy = false;

    public GridGrassState myState { get; private set; }
    GridGrassState IGrassObject.State => myState;

    protected override void WhenCreated()
    {
        myRenderers = Obj.FindAllInChildren<Renderer>();
        fader = new(myRenderers, myColor);
    }

    // ---- transparency

    public void Fade()
    {
        if (!myFade) SetFade(fade: true);
    }

    public void Show()
    {
        if (myFade) SetFade(fade: false);
    }

    void SetFade(bool fade)
    {
        myFade = fade;
        myFadeCoroutine?.Stop();
        myFadeCoroutine = Run(DoFade());
    }

    IEnumerator DoFade()
    {
        while (fader.Step(myFade ? minAlpha : 1, myFadeSpeed * Time.Delta)) yield return null;
    }

    // ---- burning and growing

    public void Fire()
    {
        myState = GridGrassState.Ash;
        myFade = false;
        myFadeCoroutine?.Stop();
        fader.Reset();
        Play(FireTriggerPrefab);
        myAshTrigger = Play(AshTriggerPrefab);
        growthRoutines.Add(Run(SetVisibleAfter(FireTime, visible: false)));
    }

    public void Grow()
    {
        if (GrowTriggerPrefab != null) growthRoutines.Add(Run(DelayGrow()));
    }

    public void GrowImmediately()
    {
        myState = GridGrassState.Grass;
        myFadeCoroutine?.Stop();
        foreach (var routine in growthRoutines) routine.Stop();
        growthRoutines.Clear();
        TriggerManager.EndTrigger(myAshTrigger);
        myAshTrigger = null;
        growthRoutines.Add(Run(SetVisibleAfter(VisibleDelay, visible: true)));
        Play(GrowTriggerPrefab);
    }

    IEnumerator DelayGrow()
    {
        yield return Wait.Seconds(GrowDelay);
        GrowImmediately();
    }

    IEnumerator SetVisibleAfter(float delay, bool visible)
    {
        yield return Wait.Seconds(delay);
        foreach (var renderer in myRenderers) renderer.Enabled = visible;
    }

    SceneObject? Play(SceneObject? effect) => TriggerManager.Play(effect, Obj);
}
