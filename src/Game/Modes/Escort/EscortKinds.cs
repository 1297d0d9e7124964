using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A cart on its way, in the story.</summary>
public class EscortKind : TeamKind
{
    public override bool HasWard => true;

    public override bool WaitsForCart => true;

    public override bool HasServerClock => true;

    public override ScreenParts Parts => ScreenParts.Clock | ScreenParts.Ward;

    public override string? Sign => "huoban";

    public override string? Warning => "gongji";
}

/// <summary>The same on the Toll Road, where experience lies about.</summary>
public sealed class TollRoadKind : EscortKind
{
    public override HeroData?[] LineUp => Global.actExpe;

    /// <summary>Who waits at the end of the road shall be met.</summary>
    public override float GuestsLast => 6;

    public override int ActsOf => LevelNumbers.MapOf(2) + 1;

    public override bool NotesFights => true;

    /// <summary>The road's own template says who waits where.</summary>
    public override bool WaitsForCart => false;

    public override bool CallsFoes => true;

    public override bool HasServerClock => false;

    public override ScreenParts Parts => base.Parts | ScreenParts.Books;

    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<EscoerMonster_AI>();

    public override void Leave(UITheBattle result) => result.GoTo(UIPanelID.UIExpeditionEnterPanel);
}
