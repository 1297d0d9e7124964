using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Old Clatter gathers strength in his own way: he piles the whole service on his head, to throw all of it at once. Each blow makes it sway, and the one that brings it down is his end: all whom
/// the player has brought home come running, and each catches a cup (<see cref="Catches"/>).
/// </summary>
internal sealed class PilesUp(Boss_AI mind, CharacterState guest, BossActNode act) : WindsUp(mind, guest, act)
{
    /// <summary>The first ones are there at once, and one more comes so soon, from so high above.</summary>
    private const int First = 2;
    private const float Next = 0.4f, Drops = 0.18f, DropsFrom = 0.25f;

    /// <summary>As shares of his height: how large a saucer is with its cup, how high each stands, and how far the last one leans over.</summary>
    private const float Size = 0.6f, High = 0.07f, Leans = 1.9f;

    /// <summary>Of the pile's height so much more counts in the picture of his fall, which shows half of what he wears.</summary>
    private const float Seen = 2.8f;

    /// <summary>Until it tips blows take no more than this part of what it is worth: who has to try once more has something to take from him again.</summary>
    private const float Meanwhile = 0.6f;

    /// <summary>Each blow costs him a part of what he has left but for this share, which falls with the pile; less, if he has thrown it before. It takes so long to tip, away from the hero and so much further than it has ever leaned; there the last blow meets it.</summary>
    private const float LastShare = 0.1f, LeastShare = 0.03f, TipsSeconds = 0.6f, TipsFar = 0.2f;

    private const float ThrownHigh = 1.4f, ThrownSeconds = 0.5f, ThrownFar = 4;

    private const string Lands = "Effect/Prefabs/monster/boss_023/act";
    private const float LandsSeconds = 2;

    /// <summary>Over the knob of his lid, seen from his head.</summary>
    private static readonly Vector3 OverLid = new(0, 0.74f, 0);

    /// <summary>Who catches them.</summary>
    private readonly string[] old = [.. QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values.Where(row => row.level == act.level && row.who != null).Select(static row => row.who!)];
    private readonly List<SceneObject> pile = [];
    private readonly float tall = ThirdCamera.HeightOf(guest.Object);
    private SceneObject? tray;
    private float worth, paid, tipsAt, leans, tipsFrom;
    private bool isLoaded;

    /// <summary>Plain blows alone are too slow for it: it takes skills, or friends. Each time that he has thrown it less will do, so that everybody who strikes ends him.</summary>
    protected override int All => (int)(16 / (1 + 0.4f * Mind.Missed));

    /// <summary>One sees it tip over.</summary>
    protected override bool IsDone => tipsAt > 0 && Since > tipsAt + TipsSeconds;

    public override bool IsFelt => true;

    /// <summary>Only his own pile brings him down.</summary>
    public override float LeftByBlows => Least + worth * (1 - Due);

    private float Least => Mind.Missed > 0 ? LeastShare : LastShare;

    /// <summary>The part of it that what has met him so far was worth.</summary>
    private float Due => IsBroken ? 1 : Taken * Meanwhile;

    protected override string Tip => "TurnPilesUp";

    public override bool ComesAgain => CharacterManager.IsSteered;

    public override float RoomAbove => tray == null ? 0 : tall * old.Length * High;

    /// <summary>The pile is what grows.</summary>
    protected override float Grown(float strength) => 1;

    public override void Begin()
    {
        base.Begin();
        Mind.Fizzle(); // nobody has to get away from anything else meanwhile
        tray = new SceneObject("Pile", Guest.Object.Parent);
        Guest.OnDead += Load;
        worth = Math.Max(0, Guest.hpPercent - Least);
    }

    protected override void Gather(float strength)
    {
        if (isLoaded)
            return;
        if (Due > paid)
        {
            CostPlainly(worth * (Due - paid));
            paid = Due;
        }

        if (IsBroken && tipsAt == 0)
        {
            (tipsAt, tipsFrom) = (Since, Sway);
            FightSounds.Tell("slips", Guest);
            Bang.HoldFrame();
        }

        if (pile.Count < old.Length && Since > (pile.Count - First) * Next)
            Add();
        leans = tipsAt == 0 ? Sway : Maths.Lerp(tipsFrom, TipsFar, MathF.Pow(Math.Clamp((Since - tipsAt) / TipsSeconds, 0, 1), 2));
        Balance();
    }

    private void Balance()
    {
        if (Guest.GetComponent<ModelRenderer>() is { } body)
            tray!.Position = Vector3.Transform(OverLid, body.DrawnAt(Bone.Head));
        tray!.LookAt(tray.Position + IntoPicture); // however he bends, one sees them from above
        for (var n = 0; n < pile.Count; n++)
        {
            var share = (n + 1f) / old.Length;
            var drops = Math.Max(0, 1 - (Since - Math.Max(0, n - First) * Next) / Drops) * DropsFrom;
            pile[n].LocalPosition = new Vector3(leans * Leans * share * share, n * High + drops, 0) * tall;
            pile[n].LocalAngles = new Vector3(0, 0, -leans * 200 * share);
        }
    }

    public override void End()
    {
        if (IsBroken && CharacterManager.Steered is { } hero && !Guest.isDie)
        {
            Load(Guest);
            base.End();
            Mind.Lose(1, hero);
        }
        else
        {
            base.End();
            Mind.Missed++;
            for (var n = 0; n < pile.Count && !isLoaded; n++)
                Throw(pile[n], Around(n * 360f / pile.Count, ThrownFar));
        }

        Guest.OnDead -= Load;
        tray.Alive()?.Destroy();
    }

    private void Add()
    {
        var saucer = Show("cup_on_plate", Guest.Object.Position, tall * Size);
        saucer.SetParent(tray, Keep.Local);
        pile.Add(saucer);
        FightSounds.Tell("gear-teacup", Guest);
    }

    /// <summary>Whatever ends him, all of it comes down in the next picture: as it stood it is part of him until then, and whoever catches it isn't seen before.</summary>
    private void Load(CharacterState him)
    {
        if (isLoaded || him.GetComponent<ModelRenderer>() is not { } body)
            return;
        while (pile.Count < old.Length)
            Add();
        Balance();
        (isLoaded, Mind.Wears) = (true, RoomAbove * Seen);
        Matrix4x4.Invert(body.DrawnAt(Bone.Head), out var fromHead);
        var aside = Vector3.Normalize(Vector3.TransformNormal(tray!.Right, fromHead) * new Vector3(1, 0, 1));
        for (var n = 0; n < pile.Count; n++)
        {
            // He holds up his head beneath it, and it leans as far as it did.
            var at = OverLid + (aside * pile[n].LocalPosition.X + Vector3.UnitY * pile[n].LocalPosition.Y) / Guest.Object.LocalScale.X;
            pile[n].SetParent(body.Object, Keep.World);
            Stuck.On(body, Bone.Head, pile[n], at, isLoaded: true);
            var friend = Show(OldGuests.NameAtHome(old[n]), Guest.Object.Position);
            friend.Active = false;
            friend.SetParent(body.Object, Keep.World);
            var looks = friend.GetComponent<ModelRenderer>()!;
            (pile[n].GetComponent<Stuck>()!.Catcher, looks.Peace) = (looks, 1);
        }
    }

    private void Throw(SceneObject piece, Vector3 to)
    {
        piece.SetParent(Guest.Object.Parent, Keep.World);
        Tossed.Begin(piece, () => to, ThrownHigh, ThrownSeconds, 2, () =>
        {
            piece.Destroy();
            EffectPool.Instance.Show(Lands, to, LandsSeconds);
        });
    }
}
