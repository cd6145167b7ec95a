using System.Collections;
using Engine;

namespace Client;

/// <summary>Shows one object for characters on the player's own side, and another for all others.</summary>
public sealed class AttachObjectByFactionTrigger : AttachObjectTrigger
{
    public SceneObject? mySelfObj, myEnermyObj;

    protected override SceneObject? GetPrefab()
    {
        if (mySourceCharacter is not { } character) return null;
        return character.GetFaction() == MeManager.Faction ? mySelfObj : myEnermyObj;
    }
}

/// <summary>Attaches an object and starts another effect on it.</summary>
public sealed class AttachObjectWithTrigger : AttachObjectTrigger
{
    public SceneObject? triggerPrefab;

    protected override void CreateCommonObject()
    {
        base.CreateCommonObject();
        TriggerManager.ExecuteTrigger(triggerPrefab, myObject, myObject, mySource, myParam, this);
    }
}

/// <summary>Stops the trails of its object a while after the effect has started to fade.</summary>
public sealed class AttachPlumeObjectTrigger : AttachObjectTrigger
{
    public float DelayTime;

    public override void OnTriggerFadeout(float seconds) => Run(EndPlumes());

    IEnumerator EndPlumes()
    {
        if (DelayTime > 0) yield return Wait.Seconds(DelayTime);
        if (!myObject.IsAlive()) yield break;
        foreach (var plume in myObject.FindAllInChildren<Trail>()) plume.Emits = false;
    }
}
