using Common;
using Engine;

namespace Client;

/// <summary>A patch of grass that is an object of the map. It never changes: only those who hide in it look different.</summary>
public sealed class Grass : MyGameObject
{
    public MyGrassInfo myGrassInfo;

    public override int myClassId => myGrassInfo.ClassId;

    public void Enter(CharacterEntity entity) => GrassManager.Instance?.Enter(entity, this);
    public void Leave(CharacterEntity entity) => GrassManager.Instance?.Leave(entity, this);
}

/// <summary>
/// Decides how those are drawn who hide in patches of grass: the own side, and whoever is in a patch with one of it, as ghosts in the
/// colours of their sides; all others not at all. Who only watches sees everybody.
/// </summary>
public sealed class GrassManager : Component
{
    /// <summary>What makes a ghost of somebody.</summary>
    public SceneObject? myFriendEffect, myEnermyEffect;

    public static GrassManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Enter(CharacterEntity entity, Grass grass) => UpdateVisibility(grass);

    /// <summary>After the match everybody stays as he was seen last.</summary>
    public void Leave(CharacterEntity entity, Grass grass)
    {
        if (MeManager.MainGame is not { End: false }) return;
        UpdateVisibility(entity);
        UpdateVisibility(grass);
    }

    public GrassState GetState(CharacterEntity character)
    {
        if (character.GrassPatches.Count == 0) return GrassState.Show;
        var isSeen = MeManager.MainObserveCharacterId >= 0 || character.IsSeenInPatches(MeManager.Faction);
        return isSeen ? GrassState.Fade : GrassState.Hide;
    }

    /// <summary>Who comes or goes may change what is seen of all others in the patch.</summary>
    void UpdateVisibility(Grass grass)
    {
        foreach (var hidden in ((GrassEntity)grass.myEntity!).HiddenCharacters) UpdateVisibility(hidden);
    }

    void UpdateVisibility(CharacterEntity entity) =>
        entity.MyCharacter?.myGrassVisibility.Set(GetState(entity), entity.Faction == MeManager.Faction ? myFriendEffect : myEnermyEffect);
}
