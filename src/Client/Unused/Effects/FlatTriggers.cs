using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Presses a character and what he holds flat on the floor, away from whoever did it.</summary>
public sealed class FlatTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!EnsureSource(endsWithIt: false) || mySourceCharacter is not { } character) return;
        var away = myTarget.IsAlive() ? Space.Normal(mySource.Position - myTarget.Position) : Vector3.Zero;
        ApplyEffect(BodyRenderers!.Concat(character.myEquipAgent.myWeapon?.myRenderers ?? []), renderer =>
        {
            var flat = FlatObject.Create(renderer);
            flat.SetDir(away - Vector3.UnitY);
            LogUtils.Info($"hitdir:{away - Vector3.UnitY}");
            return flat;
        });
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
        if (!EnsureSource(endsWithIt: false)) return;
        var renderer = BodyRenderers?.FirstOrDefault() ?? mySource.FindInParents<Renderer>();
        if (renderer != null) ApplyEffect([renderer], one => ReplaceMatObject.Create(one, myMatId, myMaterial));
    }
}

/// <summary>Pressed flat on the floor, in a direction.</summary>
public sealed class FlatObject(Renderer rnd) : CoverEffect(rnd, EffectMaterials.Flat)
{
    Vector3 myDir;

    public static FlatObject Create(Renderer rnd) => Register(new FlatObject(rnd));

    public void SetDir(Vector3 dir)
    {
        myDir = dir;
        NotifyParamsChanged();
    }

    protected override void CopyFrom(Material own, Material cover)
    {
        if (own.Has("_AlbedoMap")) cover.SetTexture("_AlbedoMap", own.GetTexture("_AlbedoMap"));
    }

    protected override void Write(Material cover)
    {
        cover.SetFloat("_PlaneY", GlobalShaderSetting.Instance?.ShadowPlaneY ?? 0);
        // A direction along the floor leads nowhere: straight down, then.
        cover.SetVector("_LightFactor", MathF.Abs(myDir.Y) < 0.01f ? Vector4.Zero : new(myDir.X / myDir.Y, 0, myDir.Z / myDir.Y, 0));
    }
}
