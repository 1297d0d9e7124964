using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Old Clatter gathers strength in his own way: he piles the whole service on his head, to throw all of it at once. Each blow makes it sway. If it comes down before, every piece lands on a laid
/// table, none is broken, and he has to sit down.
/// </summary>
internal sealed class PilesUp(Boss_AI mind, CharacterState guest, BossActNode act) : WindsUp(mind, guest, act)
{
    /// <summary>By turns a saucer and a cup, as many as the table has places.</summary>
    private const int Pieces = 8;

    /// <summary>The first ones are there at once, and one more comes so soon, from so high above.</summary>
    private const int First = 2;
    private const float Next = 0.55f, Drops = 0.18f, DropsFrom = 0.25f;

    /// <summary>As shares of his height: how large a saucer and a cup are, how high each stands, and how far the last one leans over.</summary>
    private const float Saucer = 0.72f, Cup = 0.85f, SaucerHigh = 0.022f, CupHigh = 0.08f, Leans = 1.9f;

    /// <summary>It all weighs on him: he is so much smaller beneath it, and himself again once it is gone.</summary>
    private const float Sinks = 0.24f, SinksSeconds = 0.4f;

    /// <summary>They fall one after the other; then there is a moment to see them lie there.</summary>
    private const float Falls = 0.7f, After = 0.13f, High = 1.4f, Lies = 0.35f;

    /// <summary>Where its places are, as shares of the table's size, and how large all is there.</summary>
    private const float OnTable = 0.42f, Aside = 0.55f, FromEnd = -0.64f, Apart = 0.426f, TableSize = 1.75f, SaucerThere = 1.2f, CupThere = 2.7f;

    private const float WordsSeconds = 2.8f, MarvelSeconds = 9, ThrownSeconds = 0.5f, ThrownFar = 4;

    /// <summary>Over the knob of his lid, seen from his head.</summary>
    private static readonly Vector3 OverLid = new(0, 0.74f, 0);

    private readonly List<SceneObject> pile = [];
    private readonly float tall = ThirdCamera.HeightOf(guest.Object);
    private SceneObject? tray, table;
    private float fell;

    protected override float Longest => CharacterManager.IsSteered && IsBroken ? float.MaxValue : base.Longest;

    protected override bool IsDone => table != null && Since > fell + Falls + Pieces * After + Lies;

    protected override string Tip => "TurnPilesUp";

    public override bool ComesAgain => CharacterManager.IsSteered;

    protected override float Size(float strength) => 1 - Sinks * Math.Min(1, Since / SinksSeconds);

    public override float RoomAbove => tray == null ? 0 : tall * Pieces / 2 * (SaucerHigh + CupHigh);

    public override void Begin()
    {
        base.Begin();
        tray = new SceneObject("Pile", Guest.Object.Parent);
    }

    public override void Play()
    {
        if (!IsBroken)
            base.Play();
        else if (table == null)
            ComeDown();
        else
            Resize(1 - Sinks * Math.Max(0, 1 - (Since - fell) / SinksSeconds));
    }

    protected override void Gather(float strength)
    {
        if (pile.Count < Pieces && Since > (pile.Count - First) * Next)
            Add();
        if (Guest.GetComponent<ModelRenderer>() is { } body)
            tray!.Position = Vector3.Transform(OverLid, body.DrawnAt(Bone.Head));
        tray!.LookAt(tray.Position + IntoPicture); // however he bends, one sees them from above
        var high = 0f;
        for (var n = 0; n < pile.Count; n++)
        {
            var share = (n + 1f) / Pieces;
            var drops = Math.Max(0, 1 - (Since - Math.Max(0, n - First) * Next) / Drops) * DropsFrom;
            pile[n].LocalPosition = new Vector3(Sway * Leans * share * share, high + drops, 0) * tall;
            pile[n].LocalAngles = new Vector3(0, 0, -Sway * 200 * share);
            high += IsCup(n) ? CupHigh : SaucerHigh;
        }
    }

    public override void End()
    {
        base.End();
        tray.Alive()?.Destroy();
        if (table != null && CharacterManager.IsSteered && !Guest.isDie)
        {
            Mind.Left.Add(table);
            Mind.Left.AddRange(pile);
            Say("PileNoneBroken", WordsSeconds);
            Mind.Marvel(MarvelSeconds);
            return;
        }

        table.Alive()?.Destroy();
        for (var n = 0; n < pile.Count; n++)
        {
            var (piece, to) = (pile[n], Around(n * 360f / Pieces, ThrownFar));
            Release(piece);
            Tossed.Begin(piece, () => to, High, ThrownSeconds, 2, () => piece.Destroy());
        }
    }

    private static bool IsCup(int n) => n % 2 == 1;

    private void Add()
    {
        var piece = Show(IsCup(pile.Count) ? "cup" : "dinner_plate", Guest.Object.Position, tall * (IsCup(pile.Count) ? Cup : Saucer));
        piece.SetParent(tray, Keep.Local);
        pile.Add(piece);
        FightSounds.Tell("gear-teacup", Guest);
    }

    private void Release(SceneObject piece) => piece.SetParent(Guest.Object.Parent, Keep.World);

    /// <summary>Beside him, where nobody stands, a table is laid as they land.</summary>
    private void ComeDown()
    {
        while (pile.Count < Pieces)
            Add();
        var (here, way, right) = (Guest.Object.Position, IntoPicture, Maths.RightOf(IntoPicture));
        var far = (Guest.GetComponent<ModelRenderer>()?.Model.Alive()?.Girth ?? 0) * Guest.Object.LocalScale.X + TableSize;
        var place = new[] { here + right * far, here - right * far }.MaxBy(static side => SceneBaseManager.instance!.players.Where(static one => one.IsStanding()).Select(one => Between(one.Object.Position, side)).DefaultIfEmpty().Min());
        table = Show(Act.lays!, place, TableSize);
        table.LookAt(place + way);
        var size = (table.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.High ?? Vector3.One) * TableSize;
        fell = Since;
        for (var n = 0; n < Pieces; n++)
        {
            var piece = pile[n];
            var to = place + right * (size.X * (n % 4 < 2 ? Aside : -Aside)) + way * (size.Z * (FromEnd + (n / 4 * 2 + n % 2) * Apart)) + Vector3.UnitY * (size.Y * OnTable);
            Release(piece);
            piece.LocalAngles = default;
            piece.LocalScale = new Vector3(IsCup(n) ? CupThere : SaucerThere);
            Tossed.Begin(piece, () => to, High, Falls + n * After, 1, () => FightSounds.Tell("gear-teacup", Guest));
        }

        Mind.Roll(Vector3.UnitZ, 0);
        Pose("stagger");
        ThirdCamera.instance.Alive()?.DoShake(1);
        Boss_AI.HoldBreath();
    }
}
