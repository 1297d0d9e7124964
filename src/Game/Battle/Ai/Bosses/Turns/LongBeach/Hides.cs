using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He hides under one of several hats, which change places. Then all of them keep still but his: it hops about and giggles. Under each other one there is only a smaller hat, and one
/// strikes on; for auto there is what he does to whoever guesses wrong.
/// </summary>
internal sealed class Hides(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Bears = 0.012f, Far = 2.1f, Begins = 1.2f, Period = 0.9f, Astonished = 7;
    private const int Changes = 3;

    /// <summary>His hat swells by so much and hops so high, shivers so much faster and so far, in turns; it giggles again so soon.</summary>
    private const float Pace = 7, Restless = 0.22f, High = 0.85f, Faster = 3.5f, Shivers = 0.06f, Giggles = 0.5f, GiggleSeconds = 2;

    /// <summary>What is under the others.</summary>
    private const string Smaller = "hat";
    private const float Size = 3, PopSeconds = 0.3f, WordsSeconds = 2.2f;

    private readonly List<SceneObject> places = [], found = [];
    private int his = -1, changes;
    private float gigglesAt;
    private bool isFound;

    protected override bool IsDone => isFound || AreCalm;

    public override bool IsAnswered => isFound;

    public override bool IsTrick => true;

    protected override float Glance => 11;

    private bool MayBeFound => changes == Changes && Since > Begins + Changes * Period;

    public override void Begin()
    {
        base.Begin();
        if (CharacterManager.IsSteered)
            Middle = Mind.MiddleOfFloor; // where one sees them all
        his = Chance.Range(0, InAll);
        GameLibrary.SetCsInvisible(Guest, true);
        Call(Bears, n => Around(n * 360f / InAll, Far));
    }

    public override void Play()
    {
        if (others.Count < InAll)
            return;
        if (changes < Changes && Since > Begins + changes * Period)
        {
            changes++;
            var (one, other) = (Chance.Range(0, InAll), Chance.Range(1, InAll));
            other = (one + other) % InAll;
            (places[one].Position, places[other].Position) = (places[other].Position, places[one].Position);
        }

        foreach (var hat in others)
        {
            if (hat != null)
                hat.Invincible = !MayBeFound;
        }

        if (MayBeFound && others[his].Alive() is { isDie: false } own)
            Fidget(own);
    }

    public override void End()
    {
        base.End();
        foreach (var thing in places.Concat(found))
            thing.Destroy();
        GameLibrary.SetCsInvisible(Guest, false);
        Mind.Rise();
        if (!isFound)
            return;
        Rolling.Startle(Guest);
        Mind.Outwit(null, Astonished);
    }

    protected override void Join(CharacterState one)
    {
        (one.Invincible, one.IsForPlayer) = (true, true);
        places.Add(Goal(one.Object.Position));
        one.GetComponent<Monster_AI>()?.StartEscape(places[^1]);
    }

    protected override void Lose(CharacterState one)
    {
        if (others.IndexOf(one) == his)
        {
            isFound = true;
            Mind.Move(one.Object.Position);
            return;
        }

        if (!CharacterManager.IsSteered)
        {
            Mind.LayMarks(Act);
            return;
        }

        FightBubble.Standing?.End(); // whoever giggled waits
        var hat = Show(Smaller, one.Object.Position);
        GrowTween.Begin(hat, Vector3.Zero, new Vector3(Size), PopSeconds);
        FightWords.Say(hat, TI18N.GetLang("OnlyAHat" + Math.Min(found.Count + 1, 2)), WordsSeconds);
        found.Add(hat);
    }

    /// <summary>He can't keep still, and finds it all too funny.</summary>
    private void Fidget(CharacterState hat)
    {
        var hop = MathF.Sin(Since * Pace);
        hat.Object.LocalScale = Vector3.One * (1 + Restless * MathF.Max(0, hop));
        foreach (var skin in hat.GetSkins())
            skin.Alive()?.Roll(Maths.RightOf(IntoPicture), Shivers * MathF.Sin(Since * Pace * Faster), 0, High * MathF.Abs(hop));
        if (!CharacterManager.IsSteered || Since < gigglesAt || FightBubble.Standing is not null)
            return;
        gigglesAt = Since + Giggles;
        FightWords.Say(hat.Object, TI18N.GetLang("HatGiggles"), GiggleSeconds);
    }
}
