using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He calls for reinforcements, and first of all come all whom the player has calmed before: one after the other leaps onto his floor, on the player's side. Then his own
/// people come, and one old guest after the other does to them what everybody here knows of them. Auto has nothing of it.
/// </summary>
internal sealed class Musters(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Bears = 0.035f, Near = 2, Back = 3.4f, OnAuto = 7;

    /// <summary>The old guests come, then his own people, and then one of those has something to do every so many seconds.</summary>
    private const float Arrive = 0.6f, Recruits = 3.2f, Begins = 4.2f, Period = 3.4f;

    private const float WordsSeconds = 2.4f;

    /// <summary>Who comes, and what they do; some only look on.</summary>
    private readonly BossActNode[] old = [.. QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values.Where(row => row.level == act.level && row.who != null)];

    private OldGuests? guests;
    private int called;
    private bool haveCome;

    protected override float Longest => CharacterManager.IsSteered ? base.Longest : OnAuto;

    protected override bool IsDone => AreCalm;

    protected override string? Tip => called > 0 ? "TurnMusters" : null; // with the first of them

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        if (CharacterManager.IsSteered)
            Mind.PutUp(Middle + IntoPicture * Back); // from there he looks on, and hides nobody
        else
            Recruit();
    }

    public override void Play()
    {
        if (!haveCome && (Since > Recruits || !CharacterManager.IsSteered))
            Recruit();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (guests == null && Since > Arrive)
            guests = OldGuests.Gather(Guest.Object.Parent!, Middle, IntoPicture, old.Select(static row => row.who!));
        Guest.Object.LookAt(hero.Object.Position with { Y = Guest.Object.Position.Y });
        if (Since < Begins + called * Period || others.Find(static one => one.IsStanding()) is not { } foe)
            return;
        var acts = Array.FindAll(old, static row => row.marks.Length > 0);
        var row = acts[called++ % acts.Length];
        var from = guests!.Speak(row.who!, row.says, WordsSeconds) ?? Middle;
        Guest.Object.Parent!.GetOrAddComponent<OpenMarks>().Lay(row, from, foe, row.who!, helps: true);
    }

    private void Recruit()
    {
        haveCome = true;
        Call(Bears, n => Around(n * 360f / InAll, Near));
    }

    public override void End()
    {
        base.End();
        Mind.Move(Middle);
        guests.Alive()?.Cheer();
        Rolling.Startle(Guest);
    }
}
