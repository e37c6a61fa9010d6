/*
 * Builds the help desk's pages and keeps the way back through them. A page is kept on a stack as a
 * function that builds it; the public methods clear the stack and open a first page, while links
 * and buttons push further ones. Show destroys what is on the screen and builds the page on top of
 * the stack, and Back pops one page until none is left and the screen is hidden. The conversation
 * page reads its lines from the chat, so asking means changing the chat and then showing the same
 * page again.
 */
using Fieldmark.Art;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Platform.Helpdesk;

/// <summary>The pages of the help desk. They lie over whatever the player is doing, which goes on where it was.</summary>
public sealed class HelpdeskScreen : Component
{
    const float BubbleWidth = 800;

    /// <summary>
    /// Holds builders instead of built pages, because Show destroys a page's objects; going back
    /// builds the page again with what the chat holds by then.
    /// </summary>
    readonly Stack<Func<SceneObject>> _pages = new();
    HelpdeskChat? _chat;
    /// <summary>
    /// Set only while the conversation is on show. On other pages it is null, which is why Return
    /// does nothing there.
    /// </summary>
    TextField? _question;

    public HelpdeskScreen() => new CoveringScreen(BackButtonDisableReason.HelpDesk).With(this).Named("Help desk").Hidden().Blocking();

    void Initialise(HelpdeskChat? chat) => _chat = chat;

    public void ShowSections() => Begin(Sections);

    public void ShowSection(HelpSection section) => Begin(() => Section(section));

    /// <summary>Shows what has been said so far.</summary>
    public void ShowConversation() => Begin(Conversation);

    protected override void Update()
    {
        if (Runtime.Input.WasPressed("Escape"))
            Back();
        else if (Runtime.Input.WasPressed("Return"))
            Ask();
    }

    /// <summary>
    /// Drops the earlier trail, so the first Back from a page opened here closes the help desk.
    /// </summary>
    void Begin(Func<SceneObject> page)
    {
        _pages.Clear();
        Object.Active = true;
        Open(page);
    }

    void Open(Func<SceneObject> page)
    {
        _pages.Push(page);
        Show();
    }

    /// <summary>
    /// Needs an open page, since Pop throws on an empty stack. After the list, a section and the
    /// conversation the stack holds three builders, so the third call hides the screen.
    /// </summary>
    void Back()
    {
        _pages.Pop();
        if (_pages.Count > 0)
            Show();
        else
            Object.Active = false;
    }

    void Show()
    {
        // Has to come before the page is built: only Conversation sets it again, and on another
        // page Ask would otherwise read a field that has been destroyed.
        _question = null;
        // The copy keeps the loop independent of the list of children while they are being
        // destroyed.
        foreach (var old in Object.Children.ToArray())
            old.Destroy();
        this.Children(_pages.Peek()());
        // Whoever has asked can ask on.
        _question?.Focus();
    }

    SceneObject Page(LocalizedString title, params ReadOnlySpan<SceneObject?> content)
    {
        var page = Dialog(title, out var back, content);
        // The dialog's own button goes the same way as Escape, one page at a time.
        back.Clicked += Back;
        return page;
    }

    SceneObject Sections()
    {
        var ask = Button("help.ask", textSize: 38).Sized(250, 104);
        ask.Clicked += StartConversation;
        // Each link takes 112 and a gap of 14, hence 126 for a section; ten sections would make
        // 1260.
        var list = new Column { Spacing = 14 }.At(32, 420, 1016, HelpSection.All.Length * 126);
        foreach (var section in HelpSection.All)
            list.Children(Link(section, section.Title, Palette.Panel, Palette.Chalk).Tall(112));
        return Page("help.title",
            new Box { Colour = Palette.Chalk, Radius = 36 }.At(32, 172, 1016, 210).Children(
                new Row { Spacing = 28, Padding = new Insets(30, 0), Alignment = new Vector2(0, 0.5f) }.Fill().Children(
                    Face(150),
                    new Column { Spacing = 4, Alignment = new Vector2(0, 0.5f) }.Grow().Children(
                        Text("help.question", Letters.Dela(42, Palette.Ink)).Tall(54),
                        Text("help.questionText", Letters.Condensed(34, Palette.Raised)).Tall(80)),
                    ask)),
            list);
    }

    SceneObject Section(HelpSection section)
    {
        // Scrolled gives back the column to fill and, through scroll, the view to place on the
        // page.
        var answers = Scrolled(out var scroll);
        for (var i = 0; i < section.Questions; i++)
            answers.Children(new Column { Spacing = 10, Padding = new Insets(36, 30, 36, 34) }.And(Panel()).Children(
                Text(section.Question(i), Letters.Bold(44)), Text(section.Answer(i), Letters.Condensed(40, Palette.Quiet))));
        var ask = Button("help.askMore", ButtonLook.Raised, 42, "chat-circle-text").At(32, 1768, 1016, 116);
        ask.Clicked += StartConversation;
        // The view ends at 172 + 1570 = 1742, which leaves 26 above the button at 1768.
        return Page(section.Title, scroll.At(32, 172, 1016, 1570), ask);
    }

    SceneObject Conversation()
    {
        var lines = Scrolled(out var scroll);
        // Text is set only on the player's own lines, so it decides which kind of bubble is built.
        // Without a chat the list stays empty.
        foreach (var line in _chat?.Lines ?? [])
            lines.Children(line.Text != null ? OwnBubble(line.Text) : Answer(line));
        var send = IconButton("paper-plane-tilt", ButtonLook.Main).At(918, 1768, 130, 112);
        send.Clicked += Ask;
        _question = Field("help.hint").At(32, 1768, 866, 102);
        _question.MaxLength = 300;
        // The newest is what the player wants to see, once it has been laid out.
        scroll.And(new AtEnd(scroll));
        return Page("help.chat.title", scroll.At(32, 172, 1016, 1560), _question, send);
    }

    /// <summary>
    /// No fields means an empty context: the chat greets only if this player has no lines yet, and
    /// looks questions up in its book even if the talk before was about the rating.
    /// </summary>
    void StartConversation()
    {
        _chat?.Begin(new Dictionary<string, string>());
        Open(Conversation);
    }

    void Ask()
    {
        if (_question is not { } field || string.IsNullOrWhiteSpace(field.Text))
            return;
        _chat?.Ask(field.Text.Trim());
        // The chat has added the question and its replies by now. Building the page anew shows
        // them and puts a new field in place of the used one.
        Show();
    }

    /// <summary>
    /// Uses Plain because the player's words are no key to a game text; the alignment of 1 puts the
    /// bubble on the right.
    /// </summary>
    static SceneObject OwnBubble(string text) => new Row { Alignment = new Vector2(1, 0) }.Children(
        Bubble(Palette.Flare, Plain(text, Letters.Condensed(40, Palette.Ink))).Wide(BubbleWidth));

    /// <summary>
    /// Expects a line with a Key, as lines without Text have.
    /// </summary>
    SceneObject Answer(ChatLine line)
    {
        var bubble = Bubble(
            Palette.Chalk, line.Question is { } question ? Text(question, Letters.Bold(40, Palette.Ink)) : null,
            Text(new LocTextData(line.Key!, line.Argument), Letters.Condensed(40, Palette.Ink)));
        // Going through the book and not through the line's own ids keeps the book's order and
        // leaves out ids that it doesn't contain.
        foreach (var section in HelpSection.All.Where(section => line.Sections?.Contains(section.Id) == true))
            bubble.Children(Link(section, section.Title, new SKColor(0xffe6dcee), Palette.Ink).Tall(96));
        return new Row { Spacing = 20 }.Children(Face(100), bubble.Wide(BubbleWidth));
    }

    static Column Bubble(SKColor colour, params ReadOnlySpan<SceneObject?> texts) =>
        new Column { Spacing = 16, Padding = new Insets(32, 24, 32, 28) }.And(new Box { Colour = colour, Radius = 34 }).Children(texts);

    Button Link(HelpSection section, LocalizedString title, SKColor ground, SKColor letters)
    {
        var link = new Button().And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = ground, Radius = 24 }).Children(
            new Row { Spacing = 24, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.Fill().Children(
                Icon(section.Icon, 48, letters), Text(title, Letters.Condensed(40, letters)).Grow(),
                Icon("caret-right", 36, Palette.Line)));
        // The section goes on top of the page that holds the link, so Back returns to the list or
        // to the conversation.
        link.Clicked += () => Open(() => Section(section));
        return link;
    }

    /// <summary>The one who knows where everything is.</summary>
    static SceneObject Face(float size) => new BakedGraphic((canvas, _) =>
    {
        // The portrait is drawn in units of AvatarSize, so the canvas is scaled first to make it
        // fill the wanted size.
        canvas.Scale(size / Portrait.AvatarSize);
        Portrait.DrawAvatar(canvas, "kit room");
    }).Sized(size, size);

    static Column Scrolled(out ScrollView scroll)
    {
        var content = new Column { Spacing = 20 };
        scroll = Scrolling(content).Blocking();
        return content;
    }

    /// <summary>
    /// Follows the end of the content as layout moves it. It scrolls only when the end has changed,
    /// so the player can read further up in between.
    /// </summary>
    sealed class AtEnd(ScrollView scroll) : Component
    {
        /// <summary>
        /// Starts below any real end, so that even an end of 0 counts as a change.
        /// </summary>
        double _end = -1;

        protected override void LateUpdate()
        {
            var end = scroll.EndOf(Axis.Vertical);
            if (end != _end)
                scroll.ScrollTo(Axis.Vertical, _end = end);
        }
    }

    [TestScene("help")]
    static SceneObject TrySections() => Try(screen => screen.ShowSections());

    /// <summary>
    /// Index 7 needs a book of at least eight sections.
    /// </summary>
    [TestScene("help-section")]
    static SceneObject TrySection() => Try(screen => screen.ShowSection(HelpSection.All[7]));

    static SceneObject Try(Action<HelpdeskScreen> show)
    {
        var screen = new HelpdeskScreen();
        show(screen);
        return new SceneObject("Scene", screen);
    }
}
