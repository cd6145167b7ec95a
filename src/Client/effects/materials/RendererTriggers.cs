using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Takes a character's colours away.</summary>
public sealed class GrayTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!HasSource()) return;
        if (mySourceCharacter != null) Cover(OwnRenderers!, GrayObject.Create);
        else EndAndDestroy();
    }
}

/// <summary>Presses a character and what he holds flat on the floor, away from whoever did it.</summary>
public sealed class FlatTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!HasSource(endsWithIt: false) || mySourceCharacter is not { } character) return;
        var away = myTarget.IsAlive() ? Space.Normal(mySource.Position - myTarget.Position) : Vector3.Zero;
        Cover(OwnRenderers!.Concat(character.myEquipAgent.myWeapon?.myRenderers ?? []), renderer =>
        {
            var flat = FlatObject.Create(renderer);
            flat.SetDir(away - Vector3.UnitY);
            LogUtils.Info($"hitdir:{away - Vector3.UnitY}");
            return flat;
        });
    }
}

/// <summary>Draws a line round something.</summary>
public sealed class OutlineTrigger : MaterialTrigger
{
    public Colour myColor = new(1, 0, 0);

    /// <summary>In the world.</summary>
    public float myWidth = 0.01f;

    protected override void WhenStarted()
    {
        if (!HasSource()) return;
        var renderers = OwnRenderers ?? mySource.Get<LooseObject>()?.myRenderers ?? [];
        Cover(renderers.Where(IsModel), renderer => OutlineObject.Create(renderer, myWidth, myColor));
    }
}

/// <summary>Puts other materials on one renderer: the first of a character or weapon, else the nearest.</summary>
public sealed class ReplaceMaterialTrigger : MaterialTrigger
{
    public Material[] myMaterial = [];

    /// <summary>For each material the number of the one that it replaces.</summary>
    public int[] myMatId = [];

    protected override void WhenStarted()
    {
        if (HasSource(endsWithIt: false) && (OwnRenderers?.FirstOrDefault() ?? mySource.GetAbove<Renderer>()) is { } renderer)
            Cover([renderer], one => ReplaceMatObject.Create(one, myMatId, myMaterial));
    }
}

/// <summary>Puts other materials on all renderers.</summary>
public sealed class ChangeMaterialTrigger : MaterialTrigger
{
    public Material[] myMaterial = [];

    /// <summary>For each material the number of the one that it replaces.</summary>
    public int[] myMatId = [];

    /// <summary>Whether it ends another one on the same object.</summary>
    public bool myMutex = true;

    public void OnTriggerStart()
    {
        if (myMutex && TriggerManager.Instance is { } manager)
        {
            var before = manager.GetObjectMutexTrigger(this) as ChangeMaterialTrigger;
            manager.NotifyStartObjectMutexTrigger(this);
            // It may fade for a while yet, but not over these materials.
            before?.GiveBack();
        }
        Cover(AllRenderers, renderer => ReplaceMatObject.Create(renderer, myMatId, myMaterial));
    }

    public override void OnTriggerEnd()
    {
        GiveBack();
        if (myMutex) TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }
}

/// <summary>Takes the shadow away, as something flat has none.</summary>
public sealed class DisableShadowTrigger : MaterialTrigger
{
    readonly List<Renderer> myRendererList = [];

    protected override void WhenStarted()
    {
        if (!HasSource(endsWithIt: false)) return;
        myRendererList.AddRange(AllRenderers);
        SetShadows(false);
    }

    public override void OnTriggerEnd()
    {
        SetShadows(true);
        myRendererList.Clear();
    }

    void SetShadows(bool on)
    {
        foreach (var renderer in myRendererList)
            if (renderer.IsAlive()) renderer.CastsShadow = on;
    }
}
