using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The monsters of a class announce themselves one after the other, and the first of them talks. Whoever is hit falls silent.
/// </summary>
public sealed class MonsterBubbleBehaviour : GuideBehaviourBase
{
    /// <summary>Seconds between two monsters, between two lines, and for which a line stays.</summary>
    const float MonsterIntervalSeconds = 5, LineIntervalSeconds = 2.5f, LineSeconds = 2;

    [EntityClass] public int myMonsterClassId;

    /// <summary>The keys of the lines.</summary>
    public string[] myContent = [];
    public SceneObject? myAttackTriggerPrefab;

    protected override void DoBehaviourImpl()
    {
        var monsters = GuideManager.FindCharacters(myMonsterClassId);
        Run(Announce(monsters));
        if (monsters.Length > 0) Run(Talk(monsters[0]));
    }

    IEnumerator Announce(CharacterEntity[] monsters)
    {
        foreach (var monster in monsters)
        {
            if (monster.MyCharacter is { } shown && shown.IsAlive())
            {
                this.Listen(monster, nameof(monster.OnHpUpdated), (CharacterEntity _, int change) =>
                {
                    if (change >= 0) return;
                    this.StopListening(monster);
                    BubbleDialogManager.Instance?.RemoveBubble(shown.Obj);
                });
                TriggerManager.ExecuteTrigger(myAttackTriggerPrefab, shown.Obj, null);
            }
            yield return Wait.Seconds(MonsterIntervalSeconds);
        }
    }

    IEnumerator Talk(CharacterEntity monster)
    {
        foreach (var line in myContent)
        {
            if (monster.MyCharacter is { } shown && shown.IsAlive())
                MyEventManager.FireSpeek(shown.Obj, LanguageManager.Instance.GetText(line), LineSeconds);
            yield return Wait.Seconds(LineIntervalSeconds);
        }
    }
}
