using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Tall grass on a cell. It turns see-through for those who may look into it, burns, lies as ash and grows back, all with one object: the cells
/// that follow each other are handed the same one.
/// </summary>
public sealed class GridTerrainGrass : MyGridTerrain<MyGridTerrainGrassInfo>, IGrassObject
{
    /// <summary>What is seen when it catches fire, while it lies as ash, and when it grows back.</summary>
    public SceneObject? FireTriggerPrefab, AshTriggerPrefab, GrowTriggerPrefab;

    /// <summary>How much can still be seen of grass that one sees through.</summary>
    public float minAlpha;

    /// <summary>Seconds from catching fire until the grass is gone, from growing until it is there again, and from ash until it grows.</summary>
    public float FireTime = 2, VisibleDelay = 1.5f, GrowDelay;

    public Colour myColor = Colour.White;
    public float myFadeSpeed = 2;

    readonly List<Routine> growth = [];
    List<Renderer> myRenderers = [];
    List<TransparentObject>? myTransparentList;
    Routine? myFadeCoroutine;
    SceneObject? myAshTrigger;
    float myPreAlpha = 1;
    bool myFade;

    public GridTerrainGrass() => CanDestroy = false;

    public GridGrassState myState { get; private set; }
    GridGrassState IGrassObject.State => myState;

    protected override void WhenCreated() => myRenderers = Obj.GetAllBelow<Renderer>();

    // ---- who may look in

    public void Fade()
    {
        if (!myFade) Turn(fade: true);
    }

    public void Show()
    {
        if (myFade) Turn(fade: false);
    }

    /// <summary>Goes on from how clear the grass is at the moment.</summary>
    void Turn(bool fade)
    {
        myFade = fade;
        myTransparentList ??= [.. myRenderers.Where(renderer => renderer is not Particles).Select(TransparentObject.Create)];
        Tint();
        myFadeCoroutine?.Stop();
        myFadeCoroutine = Run(DoFade());
    }

    IEnumerator DoFade()
    {
        while (myFade ? myPreAlpha > minAlpha : myPreAlpha < 1)
        {
            yield return null;
            myPreAlpha += (myFade ? -1 : 1) * myFadeSpeed * Time.Delta;
            Tint();
        }
        if (!myFade) DeleteFadeObject();
    }

    void Tint()
    {
        foreach (var shown in myTransparentList ?? []) shown.SetColor(myColor with { A = myColor.A * myPreAlpha });
    }

    void DeleteFadeObject()
    {
        foreach (var shown in myTransparentList ?? []) ShaderEffect.Destroy(shown);
        myTransparentList = null;
    }

    // ---- burning and growing

    public void Fire()
    {
        (myState, myFade) = (GridGrassState.Ash, false);
        DeleteFadeObject();
        Play(FireTriggerPrefab);
        myAshTrigger = Play(AshTriggerPrefab);
        growth.Add(Run(Switch(FireTime, visible: false)));
    }

    public void Grow()
    {
        if (GrowTriggerPrefab != null) growth.Add(Run(DelayGrow()));
    }

    public void GrowImmediately()
    {
        myState = GridGrassState.Grass;
        myFadeCoroutine?.Stop();
        foreach (var routine in growth) routine.Stop();
        growth.Clear();
        TriggerManager.EndTrigger(myAshTrigger);
        myAshTrigger = null;
        growth.Add(Run(Switch(VisibleDelay, visible: true)));
        Play(GrowTriggerPrefab);
    }

    IEnumerator DelayGrow()
    {
        yield return Wait.Seconds(GrowDelay);
        GrowImmediately();
    }

    IEnumerator Switch(float delay, bool visible)
    {
        yield return Wait.Seconds(delay);
        foreach (var renderer in myRenderers) renderer.Enabled = visible;
    }

    SceneObject? Play(SceneObject? effect) => TriggerManager.ExecuteTrigger(effect, Obj, Obj);
}
