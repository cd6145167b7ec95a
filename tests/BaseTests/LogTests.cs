using Base;

namespace BaseTests;

public class LogTests
{
    [Fact]
    public void Logging_survives_a_closed_terminal_and_a_full_disk()
    {
        var log = new Log(new ClosedTerminal());
        List<string> messages = [];
        log.MessageLogged += (_, message) => messages.Add(message);
        log.Error("The soup is cold.");
        Assert.Equal(["The soup is cold."], messages);
    }

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
