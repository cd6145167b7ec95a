using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Plays an effect on all monsters of a class, one after the other, while the first of them talks. When a monster is hit for the first
/// time, its speech bubble disappears.
/// </summary>
public sealed class MonsterBubbleBehaviour : GuideBehaviourBase
{
    const float MonsterIntervalSeconds = 5, LineIntervalSeconds = 2.5f, LineSeconds = 2;

    [EntityClass] public int myMonsterClassId;

    /// <summary>The text keys of the lines.</summary>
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
            if (monster.MyCharacter is { } character && character.IsAlive())
            {
                this.Listen(monster, nameof(monster.OnHpUpdated), (CharacterEntity _, int change) =>
                {
                    if (change >= 0) return;
                    this.StopListening(monster);
                    BubbleDialogManager.Instance?.RemoveBubble(character.Obj);
                });
                TriggerManager.ExecuteTrigger(myAttackTriggerPrefab, character.Obj, null);
            }
            yield return Wait.Seconds(MonsterIntervalSeconds);
        }
    }

    IEnumerator Talk(CharacterEntity monster)
    {
        foreach (var line in myContent)
        {
            if (monster.MyCharacter is { } character && character.IsAlive())
                MyEventManager.FireSpeek(character.Obj, LanguageManager.Instance.GetText(line), LineSeconds);
            yield return Wait.Seconds(LineIntervalSeconds);
        }
    }
}
