/*
 * Tells kinds of match apart for deck rules, searches and results.
 */
namespace Fieldmark.Backend.Modes;

public enum GameMode { Academy, Training, Friendly, Competitive }
