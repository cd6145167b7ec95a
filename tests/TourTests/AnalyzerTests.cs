using Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace TourTests;

/// <summary>Mistakes in code that the compiler accepts, and that the project's own analyzers must report.</summary>
public class AnalyzerTests
{
    static readonly DiagnosticAnalyzer[] analyzers =
        [new ListenAnalyzer(), new MessageAnalyzer(), new MessageHandlerAnalyzer(), new SkillStepAnalyzer(), new RecordAnalyzer()];

    /// <summary>The program's own assemblies and those of .NET.</summary>
    static readonly Lazy<MetadataReference[]> references = new(() =>
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Select(file => MetadataReference.CreateFromFile(file)),
    ]);

    [Theory]
    [InlineData("void Show(Button button) => this.Listen(button, nameof(button.Obj), Hide); void Hide() { }",
        "Button has no public event Obj.")]
    [InlineData("void Show() => this.Listen(typeof(Loop), nameof(Button.Clicked), Hide); void Hide() { }",
        "Loop has no public event Clicked.")]
    [InlineData("void Show(Button button) => this.Listen(button, nameof(button.Clicked), Hide); void Hide(int times) { }",
        "Button.Clicked needs a handler that returns nothing and takes no parameters.")]
    [InlineData("int clicks; void Show(Button button) => this.Listen(button, nameof(button.Clicked), () => clicks++);",
        "Button.Clicked needs a handler that returns nothing and takes no parameters.")]
    [InlineData("void Show() => Obj.Send(\"OnOpen\"); public void OnOpne() { }",
        "Nothing calls OnOpne. Did you mean OnOpen?")]
    [InlineData("void Show() => Obj.Send(\"OnOpen\"); public void OnOpen(int tab) { }",
        "OnOpen is called with SceneObject.Send, so it needs no parameters.")]
    [InlineData("void Show() => Obj.Send(\"OnFadeOut\", 0.5f); public void OnFadeOut(int seconds) { }",
        "OnFadeOut is called with SceneObject.Send, so it needs one parameter of the type float, or none.")]
    [InlineData("[MessageHandler(MessageSource.Player, 1)] class Greeting { public void OnMessage(string message) { } }",
        "Greeting needs a method public void OnMessage(NetMessage message), or a base class that has it.")]
    [InlineData("class HitTwiceStep : SkillStep { public override void Execute(SkillCast cast, int index) { } }",
        "No skill can contain HitTwiceStep: SkillTriggerType has no HitTwice.")]
    [InlineData("class CreateGridTerrainStep : SkillStep { public override void Execute(SkillCast cast, int index) { } }",
        "CreateGridTerrainStep needs a record StInfoCreateGridTerrain with its settings.")]
    [InlineData("class HitInfoTrackk : HitInfo;",
        "No skill step uses HitInfoTrackk: SkillTriggerType has no matching name. Did you mean HitInfoTrack?")]
    [InlineData("class IntMsg : MessageData { public int Value, Hat; public override void Fields(Serializer w) => w.Int32(ref Value); }",
        "IntMsg.Fields doesn't send Hat. If this is intended, mark it as [NonSerialized].")]
    [InlineData("class HatMsg : MessageData { int hat; public override void Fields(Serializer w) => w.Int32(ref hat); }",
        "HatMsg needs an id of the same name in SerializeType.")]
    [InlineData("class HatEntity : GameEntity;",
        "HatEntity needs an id of the same name in SerializeType.")]
    public async Task Mistakes_are_reported(string member, string expected) => Assert.Equal([expected], await Analyze(member));

    [Theory]
    [InlineData("void Show<T>(T source) where T : Button => this.Listen(source, nameof(source.Clicked), Hide); void Hide() { }")]
    [InlineData("void Show() => Obj.Send(\"OnOpen\"); interface IPen { void OnPen(); }"
        + "class Pen : Component, IPen { public void OnPen() { } }")]
    public async Task Correct_code_is_accepted(string member) => Assert.Empty(await Analyze(member));

    /// <summary>Returns what the analyzers report about a member of a component.</summary>
    static async Task<IEnumerable<string>> Analyze(string member)
    {
        var code = $"using Client; using Common; using Engine; using Server; class Panel : Component {{ {member} }}";
        // The server shows its internal classes to an assembly of this name.
        var compilation = CSharpCompilation.Create("ServerTests", [CSharpSyntaxTree.ParseText(code)], references.Value,
            new(OutputKind.DynamicallyLinkedLibrary));
        Assert.Empty(compilation.GetDiagnostics().Where(problem => problem.Severity == DiagnosticSeverity.Error));
        var problems = await compilation.WithAnalyzers([.. analyzers]).GetAnalyzerDiagnosticsAsync();
        return problems.Select(problem => problem.GetMessage());
    }
}
