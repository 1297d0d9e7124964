using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He calls for reinforcements. Some come, and so do all whom the player has calmed before: they stand around his floor, on the player's side, and one after the
/// other does what everybody here knows of them, to his people only. Auto has nothing of it.
/// </summary>
internal sealed class Musters(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Bears = 0.035f, Near = 2, Back = 3.4f, OnAuto = 7;

    /// <summary>The old guests come, and then one of them has something to do every so many seconds.</summary>
    private const float Arrive = 0.8f, Begins = 2.6f, Period = 3.4f;

    private const float WordsSeconds = 2.4f;

    /// <summary>Who comes, and what they do; some only look on.</summary>
    private readonly BossActNode[] old = [.. QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values.Where(row => row.level == act.level && row.who != null)];

    private OldGuests? guests;
    private int called;

    protected override float Longest => CharacterManager.IsSteered ? base.Longest : OnAuto;

    protected override bool IsDone => AreCalm;

    protected override string? Tip => called > 0 ? "TurnMusters" : null; // with the first of them

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Call(Bears, n => Around(n * 360f / InAll, Near));
        if (CharacterManager.IsSteered)
            Mind.PutUp(Middle + IntoPicture * Back); // from there he looks on, and hides nobody
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (guests == null && Since > Arrive)
            guests = OldGuests.Gather(Guest.Object.Parent!, Middle, old.Select(static row => row.who!));
        Guest.Object.LookAt(hero.Object.Position with { Y = Guest.Object.Position.Y });
        if (Since < Begins + called * Period || others.Find(static one => one != null && !one.isDie) is not { } foe)
            return;
        var acts = Array.FindAll(old, static row => row.marks.Length > 0);
        var row = acts[called++ % acts.Length];
        var from = guests!.Speak(row.who!, row.says, WordsSeconds) ?? Middle;
        Guest.Object.Parent!.GetOrAddComponent<OpenMarks>().Lay(row, from, foe, row.who!, helps: true);
    }

    public override void End()
    {
        base.End();
        Mind.Move(Middle);
        guests.Alive()?.Cheer();
        Rolling.Startle(Guest);
    }
}
