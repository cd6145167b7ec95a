using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Shows who knocked the player out, and counts down the seconds until the respawn.</summary>
public sealed class MeRelivePanel : Component
{
    public Text myText, myTimeText;

    /// <summary>Text keys for knock-outs with and without an attacker.</summary>
    [TextKey] public string myInfo = "", killMyselfInfo = "msg_kill_self";

    /// <summary>Parent for the model of the attacker, or of the player's toy if there was no attacker or it has no model.</summary>
    public SceneObject? myKillerSlot;

    float myReliveTime;
    Routine? countdownRoutine;
    UIModel? killerModel;

    public static void Popup(MyGameObject? killer, float reliveTime) => WindowManager.Open<MeRelivePanel>().Init(killer, reliveTime);

    public void Init(MyGameObject? killer, float reliveTime)
    {
        var me = MeManager.MainCharacter!;
        myText.Content = GetKillerText(killer, myInfo, killMyselfInfo);
        ShowKiller(killer);
        myReliveTime = reliveTime;
        countdownRoutine?.Stop();
        countdownRoutine = Run(DelayUpdateTime());
        this.StopListening(me);
        this.Listen(me, nameof(me.OnRelive), MeManager_MainCharacter_OnRelive);
    }

    protected override void WhenEnabled() => ShadeScreen(true);
    protected override void WhenDisabled() => ShadeScreen(false);

    /// <summary>
    /// Dims the world and hides elements that the panel would cover. The joystick only becomes invisible, so that a finger that holds it at
    /// the respawn takes effect immediately.
    /// </summary>
    static void ShadeScreen(bool isShaded)
    {
        TutorialPanel.Instance?.myStrip.Active = !isShaded;
        if (GameUIRoot.Instance is not { } root) return;
        if (root.myNapShade.IsAlive()) root.myNapShade.Active = isShaded;
        if (root.myJoystickPanel.IsAlive()) root.myJoystickPanel.Get<Group>()?.Opacity = isShaded ? 0 : 1;
    }

    /// <summary>Returns a message that says who or what knocked the player out.</summary>
    /// <param name="noKillerTextKey">Text key for a knock-out without an attacker.</param>
    public static string GetKillerText(
        MyGameObject? killer, [TextKey] string killerTextKey = "relive_killer", [TextKey] string noKillerTextKey = "msg_kill_self")
    {
        var texts = LanguageManager.Instance;
        if (killer?.myEntity is not { } entity || killer == MeManager.MainCharacter) return texts.GetText(noKillerTextKey);
        if (entity is not CharacterEntity character) return texts.GetText(entity.Info.KillerText);
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(character.Faction), DisplayName.Of(character));
        return texts.FormatText(killerTextKey, name);
    }

    void ShowKiller(MyGameObject? killer)
    {
        if (killerModel.IsAlive()) killerModel.Obj.Destroy();
        var info = killer?.myEntity?.Info;
        if (info == null || UIModelManager.GetPathFormat(info) == "") info = MeManager.MainCharacter!.myEntity!.Info;
        killerModel = myKillerSlot != null ? UIModelManager.Instance?.InstantiateModel(info.ClassId) : null;
        killerModel?.Attach(myKillerSlot!);
        killerModel?.PlayAction();
    }

    IEnumerator DelayUpdateTime()
    {
        var seconds = new CountdownTicker();
        for (; ; myReliveTime--)
        {
            if (myReliveTime > 0) myTimeText.Content = $"{(int)myReliveTime}";
            yield return seconds.Next();
            // Close the panel if the character respawned while the connection was lost, because no event is raised in that case.
            if (MeManager.MainCharacter?.myActionAgent.IsCurrentDie != true) WindowManager.Instance.Close(Obj);
        }
    }

    void MeManager_MainCharacter_OnRelive(MyCharacter me) => WindowManager.Instance.Close(Obj);
}
