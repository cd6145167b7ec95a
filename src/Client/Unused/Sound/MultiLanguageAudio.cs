namespace Client;

/// <summary>Gives the sound on its object a clip that each language has its own of.</summary>
public sealed class MultiLanguageAudio : MultiLanguageUI
{
    public string myKey = "";

    UISound? myCacheAudio;

    protected override void Init() => Refresh();

    protected override void Refresh()
    {
        myCacheAudio ??= Obj.Get<UISound>();
        if (myCacheAudio != null && FindForLanguage<MyAudioClipHolder>("Sound", myKey) is { } carrier) myCacheAudio.myClip = carrier.myClip;
    }
}
