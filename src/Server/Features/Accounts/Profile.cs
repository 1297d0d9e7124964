/*
 * Answers requests to rename the player, to pick a portrait and frame, and to choose the main
 * hero, and stores the results in the player's Role. Each choice is checked before it is stored,
 * and a bad portrait or frame ends in a Refusal. Login reads the stored frame back for the game.
 */
namespace Harbour.Server;

/// <summary>How a player appears to others: name, portrait and the hero who stands for them.</summary>
internal sealed class Profile : Feature
{
    private const int RenamePrice = 50;

    /// <summary>The frame that everybody has.</summary>
    private const int PlainFrame = 20001;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Rename, static call =>
        {
            var (role, name) = (call.Of<Role>(), call.Asked.Text("arg1").Trim());
            Players.Rename(call, name);
            // The count before this rename decides: at 0 it is free, from 1 on it costs 50
            // diamonds.
            if (role.Renames++ > 0)
                call.Ledger.Pay(Thing.Diamonds, RenamePrice);
            role.PlayerName = name;
            call.Reply["diamond"] = call.Ledger.Count(Thing.Diamonds);
            call.Reply["name"] = name;
        });
        on.Message(Ask.Portrait, static call =>
        {
            // Zero passes both checks, meaning no choice.
            var (portrait, frame) = (call.Asked.Int("photo"), call.Asked.Int("frame"));
            if ((portrait != 0 && !call.Of<Roster>().Heroes.ContainsKey(portrait))
                || (frame != 0 && !call.Tables.Rows<Frame>("headicon").ContainsKey(frame)))
                throw new Refusal("wrong_choice");
            (call.Of<Role>().Portrait, call.Of<Role>().Frame) = (portrait, frame);
        });
        on.Message(Ask.MainHero, static call =>
        {
            var (id, hero) = Heroes.Of(call, call.Asked.Int("arg1"));
            call.Of<Role>().Hero = id;
            (call.Reply["heroId"], call.Reply["skinId"]) = (id, hero.Outfit);
        });
    }

    /// <summary>
    /// A stored 0 stays 0 in Role; only the record shows 20001.
    /// </summary>
    public override void Login(Turn turn, Body record) =>
        record["frame"] = turn.Of<Role>().Frame is not 0 and var frame ? frame : PlainFrame;

    private sealed record Frame(string IconName);
}
